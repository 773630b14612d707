/*
 * Checks in a browser that elements show or hide parts of their shadow root as their own content
 * changes. The table swaps each element's content from insufficient to sufficient and back, while
 * the second test changes one banner in place. The assertions poll, because rendering follows a
 * change asynchronously.
 */
import { expect, test } from 'vitest';
import '../activity-group/activity-group';
import '../drag-item/drag-item';
import '../hero-banner/hero-banner';
import '../illustrated-message/illustrated-message';

const illustration = '<div slot="top"><p><i>An illustration</i></p></div>';

// The `without` values aren't blank: they hold content that must not count, such as an empty or
// hidden caption, or content for another slot. For example, a button alone leaves the banner's
// `.header` hidden.
test.each([
  {
    tag: 'quon-hero-banner',
    part: '.content',
    without: '<b slot="caption"></b>',
    withContent: '<b slot="caption">Hello</b>',
  },
  {
    tag: 'quon-hero-banner',
    part: '.header',
    without: '<button>Go</button>',
    withContent: '<button>Go</button><b slot="description">There</b>',
  },
  {
    tag: 'quon-illustrated-message',
    part: '.content',
    without: illustration,
    withContent: `${illustration}<button>Go</button>`,
  },
  {
    tag: 'quon-illustrated-message',
    part: '.text',
    without: '<b slot="caption" hidden>Done</b>',
    withContent: '<b slot="caption">Done</b>',
  },
  {
    tag: 'quon-activity-group',
    part: '.activities',
    without: '<b slot="caption">Monday</b>',
    withContent: '<b slot="caption">Monday</b><p>Paid</p>',
  },
  {
    tag: 'quon-drag-item',
    part: '.summary',
    without: 'A question',
    withContent: 'A question<i slot="item-summary">Text</i>',
  },
])('$tag shows its part $part only while it has content', async (row) => {
  const element = document.body.appendChild(document.createElement(row.tag));
  // Gives undefined until the part is in the shadow root, so `toBe(false)` passes only when the
  // part is rendered but not visible.
  const isPartVisible = () => element.shadowRoot!.querySelector(row.part)?.checkVisibility();
  element.innerHTML = row.without;
  await expect.poll(isPartVisible).toBe(false);
  element.innerHTML = row.withContent;
  await expect.poll(isPartVisible).toBe(true);
  element.innerHTML = row.without;
  await expect.poll(isPartVisible).toBe(false);
});

test('A caption appears when it is filled in later, and the banner knows if it has more content', async () => {
  const banner = document.body.appendChild(document.createElement('quon-hero-banner'));
  banner.innerHTML = '<b slot="caption"></b>';
  await expect.poll(() => banner.dataset['hasDefault']).toBe('false');
  // The caption element stays the same and only gets a text node, so the change is below the
  // banner's direct children.
  banner.firstElementChild!.textContent = 'Hello';
  await expect.poll(() => banner.firstElementChild!.checkVisibility()).toBe(true);
  banner.append(document.createElement('p'), 'More');
  await expect.poll(() => banner.dataset['hasDefault']).toBe('true');
});
