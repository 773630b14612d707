import { useAction } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { toast } from '@vandrel/framework/toasts';
import { observer } from 'mobx-react-lite';
import { rels } from '../../shared/codes';
import { downloadLinkedFile } from '../../shared/downloads';
import type { Link, PlanElections } from '../../shared/records';
import { ids } from '../ids';
import type { Key } from '../texts/en';

const messages = 'retirement.amendment.draft';

const saved: Key = 'retirement.amendment.draftAdoptionAgreement.download.success';

async function download(draft: Link) {
  await downloadLinkedFile(draft, 'adoption-agreement.pdf');
  const id = ids.AMENDMENT_APPROVAL.DRAFT_ADOPTION_AGREEMENT_DOWNLOAD_TOAST;
  await toast(saved, undefined, id);
}

/** Shows the draft of the amendment, and what it changes. */
export const DraftTile = observer(function DraftTile({ elections }: { elections: PlanElections }) {
  const text = useText<Key>();
  const dates = useDates();
  const downloading = useAction(download, messages);
  const { effectiveDate, planChanges = [], links = [] } = elections;
  const draft = links.find(({ rel }) => rel === rels.amendment);
  return (
    <QelCard
      autoId={ids.AMENDMENT_APPROVAL.DRAFT_ADOPTION_AGREEMENT_TILE}
      header="retirement.amendmentApproval.stepOne.draftAdoptionAgreement"
      description={
        effectiveDate &&
        text(
          'retirement.amendmentApproval.stepOne.draftAdoptionAgreement.effective',
          dates.day(effectiveDate, 'long'),
        )
      }
      headerActions={
        draft && (
          <QelButton
            autoId={ids.AMENDMENT_APPROVAL.DRAFT_ADOPTION_AGREEMENT_DOWNLOAD_BTN}
            icon="disk-downloading"
            text="retirement.amendmentApproval.stepOne.adoptionAgreement.download"
            loading={downloading.isRunning}
            onClick={() => void downloading.run(draft)}
          />
        )
      }
    >
      <QelMessages id={messages} />
      <div className="retirement-amendment">
        <h3>{text('retirement.Amendment.draftAdoptionAgreement.tile.title')}</h3>
        <ul>
          {planChanges.map((change, index) => (
            <li key={index}>{change}</li>
          ))}
        </ul>
      </div>
    </QelCard>
  );
});
