import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { observer } from 'mobx-react-lite';
import { KeptPageContext } from '../shared/kept-page-context';
import { NoAccess } from '../shared/only-linked';
import { RetirementPageFrame } from '../shared/page-frame';
import type { PlanCompany } from '../shared/records';
import type { Form5500PageContext } from './entry';
import { PrerequisiteGate } from './filing/prerequisites';
import { Form5500Layout } from './layout';
import { Form5500Loader } from './opening';

/** The page with the yearly return of a plan. Users answer, correct and sign it here. */
export const Form5500App = observer(function Form5500App() {
  const { pageContext } = useController(
    () => new KeptPageContext<Form5500PageContext>('retirement.form5500'),
  );
  return (
    <RetirementPageFrame>
      {({ company }) => pageContext && <Form5500Root company={company} ffhId={pageContext.ffhId} />}
    </RetirementPageFrame>
  );
});

function Form5500Root({ company, ffhId }: { company: PlanCompany } & Partial<Form5500PageContext>) {
  const loader = useController(() => new Form5500Loader(company, ffhId));
  return (
    <QelLoad load={loader.load} skeleton={<QelSkeleton className="zrt-container" />}>
      {(opened) => {
        if (loader.isForbidden) return <NoAccess />;
        if (!opened)
          return (
            <QelEmptyStateMessage
              className="zrt-container"
              icon="ico_document_list"
              title="form5500.none"
              description="form5500.noneText"
            />
          );
        if (!opened.form) return <PrerequisiteGate loader={loader} />;
        return <Form5500Layout form={opened.form} />;
      }}
    </QelLoad>
  );
}
