import type { TimeAccount } from '@vandrel/time/account';
import type { PunchPrompt } from '@vandrel/time/records';
import { kindOf, type OwnPunch } from './punches';

export async function loadQuestions(type: OwnPunch, account: TimeAccount): Promise<PunchPrompt[]> {
  const { PunchPromptEnabled, PunchPromptQuestionGrpID } = await account.preference();
  if (PunchPromptEnabled !== true || PunchPromptQuestionGrpID === 0) return [];
  const prompts = await account.rows('EMPLOYEE.PUNCHPROMPT.GET_PUNCH_PROMPTS', {});
  return prompts.filter((prompt) => prompt[kindOf(type).questionField]);
}
