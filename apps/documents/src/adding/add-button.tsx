import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { QelSplitButton } from '@vandrel/framework/kit/button';
import { usePlace } from '@vandrel/framework/place';
import { addingReports } from '../analytics';
import { dealsWithAll, servedAs } from '../sharing/companies';
import { useStage } from '../stage/stage';
import type { AddingContext } from './adding';

const autoId = 'vandrel.app.docmanagement.documentsList.addDocumentMenu';

/** What somebody can add to a list of documents: mostly files. */
export function AddButton({ view }: AddingContext) {
  const stage = useStage();
  const addFiles = () => {
    addingReports.open('Document', stage.figures?.());
    void inject(DrawerManager).openDrawer('vandrel.app.docmanagement.add.document', 'appDrawer', { view });
  };
  const addLinks = () => {
    addingReports.open('URL', stage.figures?.());
    void inject(DrawerManager).openDrawer('vandrel.app.docmanagement.drawers.addWeblink', 'appDrawer', { view });
  };
  const makeForm = () => {
    addingReports.makeForm(stage.figures?.());
    stage.makeForm();
  };
  const { company } = usePlace();
  const asksPeople = view === 'COMPANY' && company && servedAs(company).hasOnboarding && dealsWithAll(company.caid);
  const ask = () => {
    addingReports.open('Request', stage.figures?.());
    const shelf = { view, caid: company!.caid } as const;
    void inject(DrawerManager).openDrawer('vandrel.app.docmanagement.drawers.request.companyDocumentRequestDrawer', 'appDrawer', { shelf });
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
        ...(view === 'COMPANY' ? [{ text: 'documents.makeForm.title', autoId: `${autoId}.makeAForm`, onClick: makeForm }] : []),
        ...(asksPeople ? [{ text: 'documents.person.ask', autoId: `${autoId}.documentRequest`, onClick: ask }] : []),
      ]}
    />
  );
}
