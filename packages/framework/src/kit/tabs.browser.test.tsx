import { useState } from 'react';
import { expect, test } from 'vitest';
import { type Locator, page, userEvent } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { QelTabs } from './tabs';

const tabs = [
  { id: 'hours', text: 'Hours' },
  { id: 'calendar', text: 'Calendar' },
  { id: 'locked', text: 'Locked' },
] as const;

test('The tabs are one tab stop, the arrow keys move between them, and the page can refuse a change', async () => {
  const View = () => {
    const [value, setValue] = useState<(typeof tabs)[number]['id']>('hours');
    return (
      <QelTabs
        label="Time"
        tabs={tabs}
        value={value}
        onChange={(id) => id !== 'locked' && setValue(id)}
      >
        <button type="button">In {value}</button>
      </QelTabs>
    );
  };
  draw(<View />);
  await page.getByRole('tab', { name: 'Hours' }).click();
  await userEvent.keyboard('{ArrowRight}{Enter}');
  await expect
    .element(page.getByRole('tabpanel', { name: 'Calendar' }))
    .toHaveTextContent('In calendar');
  await userEvent.keyboard('{End}{Enter}{Tab}');
  await expect.element(button('In calendar')).toHaveFocus();
  await expect
    .element(page.getByRole('tab', { name: 'Calendar' }))
    .toHaveAttribute('aria-selected', 'true');
});

test('When a button in one view opens another view, the focus moves to its tab', async () => {
  const View = () => {
    const [value, setValue] = useState<(typeof tabs)[number]['id']>('hours');
    return (
      <QelTabs label="Time" tabs={tabs} value={value} onChange={setValue}>
        <div hidden={value !== 'hours'}>
          <button type="button" onClick={() => setValue('calendar')}>
            Show all
          </button>
        </div>
      </QelTabs>
    );
  };
  draw(<View />);
  await button('Show all').click();
  await expect.element(page.getByRole('tab', { name: 'Calendar' })).toHaveFocus();
});

test('The selected tab stays visible when a tab before it grows', async () => {
  const marked = (mark?: string) => (
    <div style={{ width: 200 }}>
      <QelTabs
        label="Time"
        tabs={[{ ...tabs[0], mark }, ...tabs.slice(1)]}
        value="locked"
        onChange={() => undefined}
      />
    </div>
  );
  const root = draw(marked());
  const placeOf = (found: Locator) => found.element().getBoundingClientRect();
  const isInSight = () =>
    placeOf(page.getByRole('tab', { name: 'Locked' })).right <=
    placeOf(page.getByRole('tablist')).right + 1;
  await expect.poll(isInSight).toBe(true);
  root.render(marked('12 to approve'));
  await expect.element(page.getByText('12 to approve')).toBeInTheDocument();
  await expect.poll(isInSight).toBe(true);
});
