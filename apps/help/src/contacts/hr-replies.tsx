import './contacts.css';
import { openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import type { Key } from '../texts/en';
import { QuestionDialog } from './hr-question-dialog';

export interface HrRepliesProps {
  caid: string;
  /** The dashboard that shows the card, "HR_DASHBOARD" or the main one. */
  dashboard: string;
  isChatOnlyTile?: boolean;
}

function styleOf({ dashboard, isChatOnlyTile }: HrRepliesProps) {
  if (dashboard === 'HR_DASHBOARD') return 'hr';
  return isChatOnlyTile ? 'chat-only' : 'main';
}

/** A card with a button to ask an HR question in writing. */
function HrReplies(props: HrRepliesProps) {
  const text = useText<Key>();
  const open = () => void openDialog(QuestionDialog, props, { width: 520, showClose: true });
  return (
    <QelCard header="hrRepliesCardHeader">
      <div className="hr-replies" data-style={styleOf(props)}>
        <QelIcon name="quon-i-document-note-01" />
        <div>
          <p>{text('hrRepliesCardTitle')}</p>
          <QelButton text="linkButtonText" onClick={open} />
        </div>
      </div>
    </QelCard>
  );
}

export const HrRepliesComponent = withLazyloadBoundary(HrReplies, {
  mapLoadToProps: (props: HrRepliesProps) => props,
});
