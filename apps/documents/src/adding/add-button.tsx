import { openDrawer } from '@vandrel/framework/drawers';
import { QelSplitButton } from '@vandrel/framework/kit/button';
import { usePlace } from '@vandrel/framework/place';
import { addingAnalytics } from '../analytics';
import { canReachEverybody, servedCompanyOf } from '../sharing/companies';
import { useDocumentsStage } from '../stage/stage';
import type { AddingDrawerContext } from './adding-controller';

const autoId = 'vandrel.app.docmanagement.documentsList.addDocumentMenu';

export function AddButton({ view }: AddingDrawerContext) {
  const stage = useDocumentsStage();
  const addFiles = () => {
    addingAnalytics.open('Document', stage.figures?.());
    openDrawer('vandrel.app.docmanagement.add.document', { view });
  };
  const addLinks = () => {
    addingAnalytics.open('URL', stage.figures?.());
    openDrawer('vandrel.app.docmanagement.drawers.addWeblink', { view });
  };
  const makeForm = () => {
    addingAnalytics.makeForm(stage.figures?.());
    stage.makeForm();
  };
  const { company } = usePlace();
  const asksPeople =
    view === 'COMPANY' &&
    company &&
    servedCompanyOf(company).hasOnboarding &&
    canReachEverybody(company.caid);
  const ask = () => {
    addingAnalytics.open('Request', stage.figures?.());
    const shelf = { view, caid: company!.caid } as const;
    openDrawer('vandrel.app.docmanagement.drawers.request.companyDocumentRequestDrawer', { shelf });
  };
  return (
    <QelSplitButton
      kind="primary"
      icon="cross-plus"
      text="documents.adding.title"
      autoId={`${autoId}.addDocuments`}
      onClick={addFiles}
      options={[
        { text: 'documents.link.title', autoId: `${autoId}.addlink`, onClick: addLinks },
        ...(view === 'COMPANY'
          ? [{ text: 'documents.makeForm.title', autoId: `${autoId}.makeAForm`, onClick: makeForm }]
          : []),
        ...(asksPeople
          ? [{ text: 'documents.person.ask', autoId: `${autoId}.documentRequest`, onClick: ask }]
          : []),
      ]}
    />
  );
}
