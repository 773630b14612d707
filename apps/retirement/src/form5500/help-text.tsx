import Markdown, { type Components } from 'react-markdown';

const known = /^(https?:|mailto:|tel:)/i;

const components: Components = {
  // Where nobody should be led, only the words stay.
  a: ({ href, children }) =>
    href ? (
      <a href={href} target="_blank" rel="noreferrer">
        {children}
      </a>
    ) : (
      children
    ),
};

/** What the service explains, in Markdown. Markup in it shows as it is written. */
export const HelpText = ({ children }: { children: string }) => (
  <div className="form5500-help">
    <Markdown components={components} disallowedElements={['img']} urlTransform={(url) => (known.test(url) ? url : undefined)}>
      {children}
    </Markdown>
  </div>
);
