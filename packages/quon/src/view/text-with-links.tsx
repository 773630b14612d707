import { Fragment } from 'react';

const webAddress = /(https?:\/\/[^\s<>"]*[^\s<>".,;:!?)\]}'’»”])/i;

/** What somebody has written is text. Only the web addresses in it can be pressed. */
export const TextWithLinks = ({ text }: { text: string }) =>
  text.split(webAddress).map((part, index) =>
    // Every other part is what the pattern has found.
    index % 2 === 1 ? (
      <a key={index} href={part} target="_blank" rel="noopener noreferrer">
        {part}
      </a>
    ) : (
      <Fragment key={index}>{part}</Fragment>
    ),
  );
