import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { button, draw } from '../fixtures/fixtures';
import { QelFigureField } from './figure-field';
import { QelForm } from './form';

function show(send = vi.fn()) {
  const Bonus = () => {
    const [bonus, setBonus] = useState('250.00');
    return (
      <QelForm id="bonus" onSubmit={() => send(bonus)}>
        <QelFigureField
          name="bonus"
          label="Bonus"
          error="Enter an amount, such as 1,250.00."
          value={bonus}
          onChange={setBonus}
        />
        <button type="submit">Save</button>
      </QelForm>
    );
  };
  draw(<Bonus />);
  return page.getByLabelText('Bonus');
}
const selectedText = () => {
  const { selectionStart, selectionEnd, value } = document.activeElement as HTMLInputElement;
  return value.slice(selectionStart!, selectionEnd!);
};

test('Clicking a number selects it for replacement, and a second click places the cursor', async () => {
  const bonus = show();
  await bonus.click({ position: { x: 4, y: 10 } });
  await userEvent.keyboard('300');
  await expect.element(bonus).toHaveValue('300');
  // The user is already typing, so this click places the cursor to correct a digit.
  await bonus.click({ position: { x: 4, y: 10 } });
  expect(selectedText()).toBe('');

  await userEvent.tab();
  await page.getByText('Bonus').click();
  expect(selectedText()).toBe('300');
  await bonus.click({ position: { x: 4, y: 10 } });
  await userEvent.keyboard('1');
  await expect.element(bonus).toHaveValue('1300');
});

test('Clicking a number that is already selected keeps it selected', async () => {
  const bonus = show();
  await expect.element(bonus).toBeVisible();
  (bonus.element() as HTMLInputElement).select();
  await bonus.click();
  await userEvent.keyboard('300');
  await expect.element(bonus).toHaveValue('300');
});

test('Accepts commas only as thousands separators, and rejects several pasted cells', async () => {
  const send = vi.fn();
  const bonus = show(send);
  const save = button('Save');
  await bonus.fill('12,5');
  await save.click();
  await expect.element(page.getByText('Enter an amount, such as 1,250.00.')).toBeVisible();
  await bonus.fill('1,250');
  await save.click();
  expect(send.mock.calls).toEqual([['1,250']]);

  const paste = (text: string) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text', text);
    return bonus
      .element()
      .dispatchEvent(
        new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
      );
  };
  expect(paste('81\r\n')).toBe(true);
  for (const cells of ['81\r\n77.25\r\n', '81\t77.25']) {
    (bonus.element() as HTMLInputElement).select();
    expect(paste(cells)).toBe(false);
    // If the field kept its old number, the user could take that for the pasted one.
    await expect.element(bonus).toHaveValue('81; 77.25');
    await expect.element(bonus).toBeInvalid();
  }
});
