import { standardFormatName } from '@vandrel/core/person-name';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, listed } from '@vandrel/framework/locale';
import { hiringService } from '../../client';
import type { Stage } from '../../records';
import { letterOf } from '../opened/letters';
import type { Subject } from '../opened/subject';
import type { Key } from '../texts/en';

/** What happens to all others who have applied, once they are told that the job is filled: how many they are, and what they read. */
export async function whatOthersHear({ caid, jobPostId, applicationId }: Subject, stages: readonly Stage[]): Promise<string> {
  const refused = stages.findLast(({ isFinal, isHired }) => isFinal && !isHired);
  const all = await hiringService.applications({ caid, jobPostId }).catch(logAndSwallow('The others are told without being counted.'));
  const letter = refused && letterOf(refused);
  // Whom the stage has written to before knows it.
  const isTold = ({ status, isStatusFinal }: { status: string; isStatusFinal: boolean }) =>
    !isStatusFinal || (!letter && status === refused?.name);
  const others = all?.filter((one) => one.applicationId !== applicationId && isTold(one));
  const { text } = inject(LocaleService);
  const named = (all: typeof others) => (all ?? []).map(({ firstName, lastName }) => standardFormatName(firstName, lastName));
  const coming = named(others?.filter(({ hasAccepted }) => hasAccepted));
  const spared = coming.length > 0 ? text('candidate.hire.others.spared' satisfies Key, [listed(coming)]) : '';
  const offered = named(others?.filter(({ hasOpenOffer }) => hasOpenOffer));
  const withdrawn = offered.length > 0 && text('candidate.hire.others.withdrawn' satisfies Key, [listed(offered)]);
  const count = others && others.length - coming.length;
  if (count === 0) return spared;
  const who = count ?? text('candidate.hire.others.all' satisfies Key);
  const said: Key = letter?.text ? 'candidate.hire.others.letter' : 'candidate.hire.others.told';
  // Not every service tells who has accepted.
  const where: Key = all?.some(({ hasAccepted }) => hasAccepted) ? 'candidate.hire.others.movedBut' : 'candidate.hire.others.moved';
  const moved = refused ? text(where, [refused.name]) : '';
  return [text(said, [who, letter?.text ?? '']), moved, withdrawn, spared].filter(Boolean).join(' ');
}
