/**
 * Describes the tax area: where a walk starts, who takes part, and the changes they can make. Each
 * change fills in its form through `visit` but leaves the last button to `makeChange`. That
 * presses `sendButton`, waits for `confirmation`, and compares the outcome with `countStored`,
 * where a count above 1 is a fault.
 */
const company = '/companytaxes-rem/company/A10071';

/**
 * `start` goes unescaped between `app=` and `&clients=`, so it can carry its own `route`
 * parameter.
 */
export const taxes = {
  start: 'COMPANY_HTML&route=settings%3Ataxcenter',
  users: { admin: ['A10071'], cbennett: ['A10071'], bookkeeper: ['A10071'] },
  changes: {
    async 'a part of the checklist'(visit) {
      const { random } = visit;
      const part = random.pick([
        'Report other pay',
        'Check employee names and addresses',
        'Confirm reported tips',
      ]);
      await visit.openApplication('TaxCenterTaxChecklistApp');
      await visit.pressButton(`Review ${part}`);
      await visit.pressElement('radio', 'Completed');
      // Both must match, as the checklist also returns items that aren't complete.
      const isDone = ({ title, itemChecked }) => title === part && itemChecked === 'COMPLETE';
      const countStored = async () => {
        const items = await visit.askService(`${company}/checklist/2026/4`);
        return items.filter(isDone).length;
      };
      return {
        sendButton: 'Confirm',
        confirmation: visit.buttonNamed(`View ${part}`),
        countStored,
      };
    },
    async 'an agency’s number'(visit) {
      const { random } = visit;
      // `upTo` excludes its limit, so this gives 100000 to 999998, always six digits.
      const accountNumber = `A-123-${100_000 + random.upTo(899_999)}`;
      await visit.openApplication('TaxCenterAgencyGuideApp');
      await visit.pressElement('button', /^New York State Department of Labor No ID yet/);
      await visit.pressElement('radio', 'Yes');
      await visit.pressElement('radio', 'Yes, I have it');
      await visit.pressButton('Continue');
      await visit.fill('Your employer account number', accountNumber);
      return {
        sendButton: 'Save and continue',
        confirmation: visit.textOnPage(`${accountNumber} is on file`),
        // Counts only whole JSON strings equal to the number, not longer texts containing it.
        countStored: () => visit.countInAnswer(accountNumber, `${company}/agencies`),
      };
    },
    async 'a reminder'(visit) {
      await visit.openApplication('TaxCenterMissingSSNApp');
      await visit.pressButton('Remind Hana Quispe');
      return {
        sendButton: 'Remind',
        confirmation: visit.textOnPage('Reminded'),
        countStored: () => visit.countInAnswer('hana.quispe@example.com', '/sandbox/outbox'),
      };
    },
  },
};
