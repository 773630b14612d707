import axe from 'axe-core';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { QelButton } from './button';
import { QelFlyout, QelFlyoutRow } from './flyout';
import { QelOptionSelector } from './selector';

const categories = ['Benefits', 'Policies'].map((displayName, id) => ({ id, displayName }));

test.each([1440, 390])(
  'At %i px, clicking Apply closes a flyout, but changing an option inside it doesn’t',
  async (width) => {
    await page.viewport(width, 800);
    const reset = vi.fn();
    const apply = vi.fn();
    const choose = vi.fn();
    const onClose = vi.fn();
    draw(
      <QelFlyout
        launcher={<QelButton text="Filter" />}
        header="Filter documents"
        footer={
          <>
            <QelButton text="Reset" keepOpen onClick={reset} />
            <QelButton text="Apply" kind="primary" onClick={apply} />
          </>
        }
        onClose={onClose}
      >
        <QelFlyoutRow
          text="Status"
          submenu={
            <>
              <label>
                <input type="checkbox" /> Ended
              </label>
              <QelButton text="Select" />
            </>
          }
        />
        <QelFlyoutRow text="Category">
          <QelOptionSelector
            header="Category"
            multiple
            launcher="Choose"
            options={categories}
            value={[]}
            onApply={choose}
          />
        </QelFlyoutRow>
      </QelFlyout>,
    );
    await button('Filter').click();
    const flyout = page.getByRole('dialog', { name: 'Filter documents' });
    await vi.waitFor(async () => {
      const { violations } = await axe.run(document.body, {
        rules: { region: { enabled: false } },
      });
      expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
    });

    await button('Status').click();
    await page.getByRole('checkbox', { name: 'Ended' }).click();
    await expect.element(button('Apply')).not.toBeInTheDocument();
    await button('Select').click();
    await expect.element(button('Status')).toHaveFocus();

    await button('Choose').click();
    await page.getByRole('option', { name: 'Policies' }).click();
    await userEvent.keyboard('{Escape}');
    await expect.element(button('Choose')).toHaveFocus();
    await button('Choose').click();
    await page.getByRole('option', { name: 'Policies' }).click();
    await page
      .getByRole('dialog', { name: 'Category' })
      .getByRole('button', { name: 'Apply' })
      .click();
    expect(choose).toHaveBeenCalledExactlyOnceWith([categories[1]]);

    await button('Reset').click();
    await expect.element(flyout).toBeVisible();
    expect(onClose).not.toHaveBeenCalled();
    await button('Apply').click();
    await expect.element(button('Filter')).toHaveFocus();
    expect([reset, apply, onClose].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 1]);
  },
);

test('Opening a menu focuses its first row, and the arrow keys move on', async () => {
  const onClick = vi.fn();
  draw(
    <QelFlyout launcher="Actions" header="Actions">
      {['Add payees', 'Pay standard amounts'].map((text) => (
        <QelFlyoutRow key={text} text={text} onClick={() => onClick(text)} />
      ))}
    </QelFlyout>,
  );
  await userEvent.keyboard('{Tab}{Enter}');
  await expect.element(button('Add payees')).toHaveFocus();
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(onClick).toHaveBeenCalledExactlyOnceWith('Pay standard amounts');
});
