import { Fragment } from 'react';

const webAddress = /(https?:\/\/[^\s<>"]*[^\s<>".,;:!?)\]}'’»”])/i;

/** Shows a text that a user has written. Web addresses in it become links. */
export const TextWithLinks = ({ text }: { text: string }) =>
  text.split(webAddress).map((part, index) =>
    // Because of the group in the pattern, `split` returns text and addresses in turn.
    index % 2 === 1 ? (
      <a key={index} href={part} target="_blank" rel="noopener noreferrer">
        {part}
      </a>
    ) : (
      <Fragment key={index}>{part}</Fragment>
    ),
  );
