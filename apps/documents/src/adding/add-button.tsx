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
  const canAskPeople =
    view === 'COMPANY' &&
    company &&
    servedCompanyOf(company).hasOnboarding &&
    canReachEverybody(company.caid);
  const openRequest = () => {
    addingAnalytics.open('Request', stage.figures?.());
    const shelf = { view, caid: company!.caid } as const;
    openDrawer('vandrel.app.docmanagement.drawers.request.companyDocumentRequestDrawer', { shelf });
  };
  const options = [
    { text: 'documents.link.title', autoId: `${autoId}.addlink`, onClick: addLinks },
  ];
  if (view === 'COMPANY')
    options.push({
      text: 'documents.makeForm.title',
      autoId: `${autoId}.makeAForm`,
      onClick: makeForm,
    });
  if (canAskPeople)
    options.push({
      text: 'documents.person.ask',
      autoId: `${autoId}.documentRequest`,
      onClick: openRequest,
    });
  return (
    <QelSplitButton
      kind="primary"
      icon="cross-plus"
      text="documents.adding.title"
      autoId={`${autoId}.addDocuments`}
      onClick={addFiles}
      options={options}
    />
  );
}
