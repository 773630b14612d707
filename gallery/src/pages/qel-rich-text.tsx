/*
 * Renders two fixed strings of markup as rich text: one with headings, a link, a list and a table,
 * the other with an event handler and an image in it.
 */
import { QelRichText } from '@vandrel/framework/kit/rich-text';
import type { Page } from '../page';

const markup = `<h1>Before the year ends</h1><p>Check the <b>addresses</b> of your people, and <a href="https://example.com">what is new</a>.</p>
  <ul><li>Bonuses</li><li>Corrections</li></ul><table><tr><th>Form</th><th>Due</th></tr><tr><td>W-2</td><td>January 31</td></tr></table>`;

export const page: Page = {
  states: {
    Usual: () => <QelRichText markup={markup} headings={3} />,
    'With unsafe markup': () => (
      <QelRichText
        markup='<p onclick="alert(1)">Only <i>this</i><img src="x"> is left.</p>'
        headings={3}
      />
    ),
  },
};
