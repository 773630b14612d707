import Markdown, { type Components } from 'react-markdown';

const allowedLinks = /^(https?:|mailto:|tel:)/i;

const components: Components = {
  // An address that isn't allowed is shown as text, without a link.
  a: ({ href, children }) =>
    href ? (
      <a href={href} target="_blank" rel="noreferrer">
        {children}
      </a>
    ) : (
      children
    ),
};

/** Shows a help text from the service, which is Markdown. HTML in it is shown as text. */
export const HelpText = ({ children }: { children: string }) => (
  <div className="form5500-help">
    <Markdown
      components={components}
      disallowedElements={['img']}
      urlTransform={(url) => (allowedLinks.test(url) ? url : undefined)}
    >
      {children}
    </Markdown>
  </div>
);
