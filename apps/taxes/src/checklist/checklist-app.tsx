import './checklist.css';
import { useController } from '@vandrel/framework/controller';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { observer } from 'mobx-react-lite';
import { TaxPage } from '../shared/tax-page';
import { ChecklistContext, ChecklistController, useChecklist } from './checklist';
import { ids } from './ids';
import { TaxChecklistTable } from './item-table';
import type { Key } from './texts/en';

const title: Key = 'taxes.checklist.title';

export const TaxCenterTaxChecklistApp = observer(function TaxCenterTaxChecklistApp() {
  const checklist = useController(() => new ChecklistController());
  const { steps, reviewedItem } = checklist;
  const openItem = steps.currentStep && reviewedItem;
  const itemPage = openItem && {
    title: openItem.content?.header ?? openItem.item.title ?? 'taxes.checklist.unnamed',
    information: openItem.content?.description ?? openItem.item.subtitle ?? '',
    back: { text: title, open: () => void steps.open() },
    testId: ids.CHECKLIST_ITEM_REVIEW_STEP.HEADER,
  };
  return (
    <ChecklistContext value={checklist}>
      <TaxPage title={title} testId={ids.TAX_CHECKLIST.HEADER} {...itemPage}>
        {({ isEnabled }) => <Contents canEdit={isEnabled} />}
      </TaxPage>
    </ChecklistContext>
  );
});

function Contents({ canEdit }: { canEdit: boolean }) {
  const checklist = useChecklist();
  useController(() => ({ connect: checklist.loadQuarter }));
  return (
    <QelSteps
      steps={checklist.steps}
      partsId={ids.CHECKLIST_ITEM_REVIEW_STEP.ID}
      props={{ canEdit }}
      otherwise={<TaxChecklistTable canEdit={canEdit} />}
    />
  );
}
