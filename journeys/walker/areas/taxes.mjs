const company = '/companytaxes-rem/company/A10071';

export const taxes = {
  start: 'COMPANY_HTML&route=settings%3Ataxcenter',
  users: { admin: ['A10071'], cbennett: ['A10071'], bookkeeper: ['A10071'] },
  changes: {
    async 'a part of the checklist'({ random, to, press, open, named, ask }) {
      const part = random.pick([
        'Report other pay',
        'Check employee names and addresses',
        'Confirm reported tips',
      ]);
      await to('TaxCenterTaxChecklistApp');
      await press(`Review ${part}`);
      await open('radio', 'Completed');
      const isDone = ({ title, itemChecked }) => title === part && itemChecked === 'COMPLETE';
      const held = async () => (await ask(`${company}/checklist/2026/4`)).filter(isDone).length;
      return { send: 'Confirm', done: named(`View ${part}`), held };
    },
    async 'an agency’s number'({ random, to, press, open, fill, count, says }) {
      const number = `A-123-${100_000 + random.upTo(899_999)}`;
      await to('TaxCenterAgencyGuideApp');
      await open('button', /^New York State Department of Labor No ID yet/);
      await open('radio', 'Yes');
      await open('radio', 'Yes, I have it');
      await press('Continue');
      await fill('Your employer account number', number);
      return {
        send: 'Save and continue',
        done: says(`${number} is on file`),
        held: () => count(number, `${company}/agencies`),
      };
    },
    async 'a reminder'({ to, press, count, says }) {
      await to('TaxCenterMissingSSNApp');
      await press('Remind Hana Quispe');
      return {
        send: 'Remind',
        done: says('Reminded'),
        held: () => count('hana.quispe@example.com', '/sandbox/outbox'),
      };
    },
  },
};
