/*
 * Renders a text to static markup to check which parts become links.
 */
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { TextWithLinks } from './text-with-links';

test('Only web addresses become links, and all other text is escaped', () => {
  const text = '<b>Read</b> (https://a.example/b?c=1), not javascript:alert(1) or https://';
  const markup = renderToStaticMarkup(createElement(TextWithLinks, { text }));
  expect(markup).toContain('&lt;b&gt;Read&lt;/b&gt; (<a href="https://a.example/b?c=1"');
  expect(markup.match(/<a /g)).toHaveLength(1);
});
