import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { actionTriggers, actionTypes } from '../../codes';
import type { Stage, StageAction } from '../../records';
import { offerStates } from '../codes';
import type { Offer } from '../records';
import type { Key } from '../texts/en';

/** What everybody is sent who reaches a stage. Without a text the service has its own words. */
export const letterOf = ({ actions = [] }: Stage): StageAction | undefined =>
  actions.find(({ trigger, type }) => trigger === actionTriggers.reached && type === actionTypes.thank);

/**
 * Whoever is turned down may learn it at once, and nobody can take that back, nor the end of an offer that they could still accept.
 * Where there is neither, nobody is asked. `offer` is the one that stands, or null; it is left out where nobody can tell.
 */
export async function askToRefuse(firstName: string, stage: Stage, offer: Offer | null | undefined, isInvited: boolean): Promise<boolean> {
  const { text } = inject(LocaleService);
  const letter = letterOf(stage);
  if (!letter && offer === null && !isInvited) return true;
  const said: Key = letter ? (letter.text ? 'candidate.refuse.letter' : 'candidate.refuse.told') : 'candidate.refuse.silent';
  const isAccepted = offer?.state === offerStates.accepted;
  const ended: Key = isAccepted ? 'candidate.refuse.accepted' : offer ? 'candidate.refuse.offer' : 'candidate.refuse.anyOffer';
  return agreedTo({
    header: text('candidate.refuse' satisfies Key, [firstName, stage.name]),
    text: [
      text(said, [firstName, letter?.text ?? '']),
      offer !== null && text(ended, [firstName]),
      isInvited && text('candidate.refuse.invited' satisfies Key, [firstName]),
    ]
      .filter(Boolean)
      .join(' '),
    yes: 'candidate.refuse.yes' satisfies Key,
  });
}
