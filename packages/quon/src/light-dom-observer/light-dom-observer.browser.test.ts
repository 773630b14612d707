import { expect, test } from 'vitest';
import '../activity-group/activity-group';
import '../drag-item/drag-item';
import '../hero-banner/hero-banner';
import '../illustrated-message/illustrated-message';

const illustration = '<div slot="top"><p><i>An illustration</i></p></div>';

/** Which part of an element shows, before and after the page changes what it has put in. */
test.each([
  [
    'quon-hero-banner',
    '.content',
    '<b slot="caption"></b>',
    false,
    '<b slot="caption">Hello</b>',
    true,
  ],
  [
    'quon-hero-banner',
    '.header',
    '<button>Go</button>',
    false,
    '<button>Go</button><b slot="description">There</b>',
    true,
  ],
  [
    'quon-illustrated-message',
    '.content',
    illustration,
    false,
    `${illustration}<button>Go</button>`,
    true,
  ],
  [
    'quon-illustrated-message',
    '.text',
    '<b slot="caption">Done</b>',
    true,
    '<b slot="caption" hidden>Done</b>',
    false,
  ],
  [
    'quon-activity-group',
    '.activities',
    '<b slot="caption">Monday</b>',
    false,
    '<b slot="caption">Monday</b><p>Paid</p>',
    true,
  ],
  [
    'quon-drag-item',
    '.summary',
    'A question',
    false,
    'A question<i slot="item-summary">Text</i>',
    true,
  ],
])(
  '%s shows its part %s only if it has content',
  async (tag, part, before, isShown, after, isShownThen) => {
    const element = document.body.appendChild(document.createElement(tag));
    const shows = (expected: boolean) =>
      expect.poll(() => element.shadowRoot!.querySelector(part)?.checkVisibility()).toBe(expected);
    element.innerHTML = before;
    await shows(isShown);
    element.innerHTML = after;
    await shows(isShownThen);
  },
);

test('A caption appears when it is filled in later, and the banner knows if it has more content', async () => {
  const banner = document.body.appendChild(document.createElement('quon-hero-banner'));
  banner.innerHTML = '<b slot="caption"></b>';
  await expect.poll(() => banner.dataset['hasDefault']).toBe('false');
  banner.firstElementChild!.textContent = 'Hello';
  await expect.poll(() => banner.firstElementChild!.checkVisibility()).toBe(true);
  banner.append(document.createElement('p'), 'More');
  await expect.poll(() => banner.dataset['hasDefault']).toBe('true');
});
