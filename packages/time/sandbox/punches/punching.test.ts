import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { punchTypes } from '../../src/codes/codes';
import { signIn } from '../../src/for-tests/for-tests';
import { answersIn } from './punching';

test('The punch question is asked and answered in Spanish, and managers read it in English', async () => {
  const { world, company } = signIn('employee');
  const account = timeAccount(company);
  provide(LocaleService, { getLocaleId: () => 'es', text: (key) => key });
  const punch = (
    time: string,
    TransactionType: number,
    PunchPromptAnswers: object[] | null = null,
  ) => {
    world.setClock(`2026-03-05T${time}-05:00`);
    return account.call('EMPLOYEE.PUNCH.ADD_PUNCH', {
      LaborLevelDetailID: 0,
      JobCostingDetailID: 0,
      LaborDistributionDetailID: 0,
      TransactionType,
      PunchPromptAnswers,
      IsMobileDevice: false,
      LocationCoordinates: '0,0,0',
    } as never);
  };
  await punch('04:30:00', punchTypes.CLOCK_IN);
  const [question] = await account.rows('EMPLOYEE.PUNCHPROMPT.GET_PUNCH_PROMPTS', {});
  expect(question!.QuestionText).toBe('¿Tuvo hoy su descanso completo para comer?');
  expect(question!.DefinedValues).toEqual(['Sí', 'No']);
  const answer = {
    QuestionText: question!.QuestionText!,
    AnswerData: question!.DefinedValues![0]!,
    AnswerFieldType: 1 as const,
  };
  await punch('08:30:00', punchTypes.CLOCK_OUT, [answer]);
  const book = world.book('time', company.caid);
  const [shift] = book.shiftsOf(book.people[0]!, '2026-03-05');
  const clockOut = shift!.punches.at(-1)!;
  expect(answersIn('en', clockOut.answers!)).toEqual([
    { ...answer, QuestionText: 'Did you get your full meal break today?', AnswerData: 'Yes' },
  ]);
});
