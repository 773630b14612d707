import { addYears, type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentSave, isRecent } from '@vandrel/framework/idempotent-save';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { translator, useText } from '@vandrel/framework/locale';
import { DirtyPromptMessage } from '@vandrel/framework/messages';
import { payPeriods } from '../../job-board/codes';
import { amountIn, payFault } from '../../job-board/job-form';
import { CANDIDATES_CHANGED, candidateService } from '../client';
import { offerStates } from '../codes';
import type { CandidateSubject } from '../opened/subject';
import type { Offer, OfferDraft } from '../records';
import { isOpenOrAccepted, loadOffers, offerKey, withdrawOffer } from './offers';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export interface OfferDrawerContext {
  subject: CandidateSubject;
  /** The name with which the letter addresses the applicant. */
  firstName: string;
}

interface OfferForm {
  text: string;
  /** The amount as the user typed it. */
  pay: string;
  payPeriod: string;
  startDate: Day;
  answerBy: Day;
}

const newOfferOf = ({ subject, firstName }: OfferDrawerContext): OfferForm => ({
  text: textOf('offer.letter', firstName, subject.job.title ?? ''),
  pay: '',
  payPeriod: payPeriods.hour,
  startDate: '',
  answerBy: '',
});

/**
 * An offer can't be accepted after the first day of work. Without `answerBy`, it expires on that
 * day.
 */
function draftOf({ text, pay, payPeriod, startDate, answerBy }: OfferForm): OfferDraft {
  const minimumPay = amountIn(pay);
  return {
    text: text.trim(),
    startDate,
    answerBy: answerBy || startDate,
    ...(minimumPay && { salary: { minimumPay, payPeriod } }),
  };
}

function offerDrawer() {
  const edit = new EditDrawer<OfferForm, OfferDrawerContext>({
    open: newOfferOf,
    async save(form) {
      const wasInDoubt = creation.isInDoubt;
      await creation.save(draftOf(form));
      // The offer was saved by an earlier try, which sent no event.
      if (wasInDoubt) tellChange(CANDIDATES_CHANGED);
    },
    toast: 'offer.sent',
    message: new DirtyPromptMessage('offer.unsaved' satisfies Key),
  });
  const creation = new IdempotentSave<OfferDraft, Offer | undefined>({
    async create(draft, requestId) {
      // A colleague may have sent another offer in the meantime. The applicant could then choose
      // between two.
      const { subject } = edit.context!;
      const offers = await loadOffers(subject);
      if (offers.some(isOpenOrAccepted)) {
        tellChange(CANDIDATES_CHANGED);
        throw objection('offer.stands');
      }
      return candidateService.sendOffer(offerKey(subject), { ...draft, requestId });
    },
    find: () => loadOffers(edit.context!.subject),
    isIt: ({ text, startDate, state, created }, draft) =>
      text === draft.text &&
      startDate === draft.startDate &&
      state === offerStates.sent &&
      isRecent({ createdDate: created }),
    remove: (offer) => withdrawOffer(edit.context!.subject, offer),
  });
  return edit;
}

export function OfferDrawer() {
  const text = useText<Key>();
  const edit = useController(offerDrawer);
  const faultOf = (pay: string) =>
    payFault({ minimumPay: pay, maximumPay: '' }, 'minimumPay', 'minimumPay');
  return (
    <EditDrawerFrame
      edit={edit}
      title="offer.send"
      subtitle={edit.context?.subject.name}
      save="offer.sendNow"
    >
      {({ pay, startDate }) => (
        <div className="candidate-form">
          <p className="candidate-hint">{text('offer.explained', edit.context!.firstName)}</p>
          <QelField
            {...edit.field('text')}
            rows={10}
            label="offer.text"
            required
            error="offer.textMissing"
          />
          <QelFigureField
            {...edit.field('pay')}
            label="offer.pay"
            error={`jobs.salary.${faultOf(pay) ?? 'required'}`}
            read={(typed) => (faultOf(typed) ? undefined : typed)}
          />
          <QelField
            {...edit.field('payPeriod')}
            label="offer.pay.per"
            options={Object.values(payPeriods).map((code) => [code, `jobs.salary.per.${code}`])}
          />
          <DayField
            {...edit.field('startDate')}
            label="offer.startDate"
            min={today()}
            max={addYears(today(), 2)}
            required
          />
          <DayField
            {...edit.field('answerBy')}
            label="offer.answerBy"
            min={today()}
            max={startDate}
          />
        </div>
      )}
    </EditDrawerFrame>
  );
}
