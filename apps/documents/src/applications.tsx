import { useController } from '@vandrel/framework/controller';
import { QelSteps } from '@vandrel/framework/kit/steps';
import type { ReactNode } from 'react';
import { CompanyDocuments } from './lists/company-documents';
import { MyDocuments } from './lists/my-documents';
import { DocumentsStage, StageContext } from './stage/stage';

const views = {
  library: () => import('./lists/library').then(({ Library }) => Library),
  document: () => import('./reading/document-viewer').then(({ DocumentViewer }) => DocumentViewer),
  values: () => import('./forms/own-values').then(({ OwnValues }) => OwnValues),
  makeForm: () => import('./forms/make-form').then(({ MakeForm }) => MakeForm),
  editForm: () => import('./forms/edit-stored-form').then(({ EditStoredForm }) => EditStoredForm),
  form: () => import('./forms/fill-form').then(({ FillForm }) => FillForm),
};

/** Shows a list of documents, or the steps that were opened from it. */
function Stage({ children }: { children: ReactNode }) {
  const stage = useController(() => new DocumentsStage(views));
  return (
    <StageContext value={stage}>
      <QelSteps steps={stage.steps} otherwise={children} />
    </StageContext>
  );
}

/** The application for users who manage a company's documents. */
export const CompanyApplication = () => (
  <Stage>
    <CompanyDocuments />
  </Stage>
);

/** The application for employees, with their own documents. */
export const OwnApplication = () => (
  <Stage>
    <MyDocuments />
  </Stage>
);
