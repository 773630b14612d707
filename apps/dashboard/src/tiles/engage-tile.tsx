import './tiles.css';
import { Action } from '@vandrel/framework/action';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { followLink } from '@vandrel/framework/follow-link';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { usePlace } from '@vandrel/framework/place';
import { useTile } from '@vandrel/framework/tile';
import { engageAddress, loadEngagement } from './engagement';
import { engageService } from './services';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.engageTile';

/** An `Action`, so that a double click opens only one window while the address is still loading. */
const opening = new Action(openOutside);

/** The tile that opens the engagement product, or its setup if the company hasn't finished that. */
export function EngageTile() {
  const text = useText<Key>();
  const { company } = usePlace();
  const variant = useTile({ load: loadEngagement });
  if (!variant || !company) return null;
  const step = variant === 'Setup' ? 'setup' : 'launch';
  const open = () => {
    if (variant === 'Setup') askForData(company);
    else followLink(engageAddress(variant, company));
  };
  const link = (
    <QelButton
      kind="tertiary"
      icon="link-out"
      text={`engage.${step}.link` satisfies Key}
      autoId={`${autoId}.${step}.link`}
      onClick={open}
    />
  );
  return (
    <QelCard header="engage.title" actions={link} autoId={autoId}>
      <p>{text(`engage.${step}.text`)}</p>
    </QelCard>
  );
}

const askForData = (company: ClientSelectionItem) =>
  void openDialog(DataTerms, company, {
    variant: 'info',
    name: `${autoId}.dataTerms`,
    closeByEscape: false,
  });

/**
 * The registration page opens even if the answer couldn't be sent, because it asks for a missing
 * answer again.
 */
function DataTerms({ data: company, hide }: DialogProps<ClientSelectionItem>) {
  const text = useText<Key>();
  const { caid } = company;
  const disagree = () => {
    engageService
      .answerTerms({ answer: 'disagree' }, { caid })
      .catch((error) => console.error('Error while disagreeing:', error));
    hide();
  };
  const agree = () => {
    const agreeAndFindAddress = async () => {
      await engageService
        .answerTerms({ answer: 'agree' }, { caid })
        .catch((error) => console.error('Error while agreeing:', error));
      return engageAddress('Setup', company);
    };
    void opening.run(agreeAndFindAddress());
    hide();
  };
  const actions = (
    <>
      <QelButton
        kind="tertiary"
        text="engageSetupDataTermsDisagree"
        autoId={`${autoId}.dataTerms.disagree`}
        onClick={disagree}
      />
      <QelButton
        kind="primary"
        icon="link-out"
        text="engageSetupDataTermsAgree"
        autoId={`${autoId}.dataTerms.agree`}
        onClick={agree}
      />
    </>
  );
  return (
    <DialogFrame title="engageSetupDataTermsHeader" actions={actions}>
      <p>{text('engageSetupDataTermsContent')}</p>
    </DialogFrame>
  );
}
