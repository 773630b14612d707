import { html, render } from 'lit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import './charcount';

test.each([
  {
    content: html`<zrt-charcount max="100"></zrt-charcount>`,
    text: 'hello',
    count: '5/100',
    title: '95 characters remaining',
  },
  {
    content: html`<zrt-charcount lang="es" max="4"></zrt-charcount>`,
    text: 'hello',
    count: '5/4',
    title: '-1 caracteres restantes',
  },
  {
    content: html`<zrt-charcount words></zrt-charcount>`,
    text: 'it’s "it\'s" élan',
    count: '4',
    title: '4 words',
  },
  {
    content: html`<zrt-charcount></zrt-charcount>`,
    text: 'hello',
    count: '5',
    title: '5 characters',
  },
])(
  'Counts the text that the user types or the page sets',
  async ({ content, text, count, title }) => {
    const container = document.body.appendChild(document.createElement('div'));
    render(
      html`<zrt-input-container>${content}<textarea aria-label="Note"></textarea></zrt-input-container>`,
      container,
    );
    const element = container.querySelector('zrt-charcount')!;
    await page.getByLabelText('Note').fill(text);
    await expect.poll(() => element.count).toBe(count);
    expect(element.title).toBe(title);
    container.querySelector('textarea')!.value = '';
    await expect.poll(() => element.count).toMatch(/^0/);
  },
);
