import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { observer } from 'mobx-react-lite';
import { Closed } from '../shared/only-linked';
import { Opening } from '../shared/opening';
import { RetirementPageFrame } from '../shared/page-frame';
import type { PlanCompany } from '../shared/records';
import type { Form5500Entry } from './entry';
import { PrerequisiteGate } from './filing/prerequisites';
import { Form5500Layout } from './layout';
import { Opening5500 } from './opening';

/** The yearly return of a plan: somebody answers it, corrects it, signs it. */
export const Form5500App = observer(function Form5500App() {
  const { entry } = useController(() => new Opening<Form5500Entry>('retirement.form5500'));
  return <RetirementPageFrame>{({ company }) => entry && <Form5500Root company={company} ffhId={entry.ffhId} />}</RetirementPageFrame>;
});

function Form5500Root({ company, ffhId }: { company: PlanCompany } & Partial<Form5500Entry>) {
  const opening = useController(() => new Opening5500(company, ffhId));
  return (
    <QelLoad load={opening.load} skeleton={<QelSkeleton className="zrt-container" />}>
      {(opened) => {
        if (opening.isClosed) return <Closed />;
        if (!opened)
          return (
            <QelEmptyStateMessage
              className="zrt-container"
              icon="ico_document_list"
              title="form5500.none"
              description="form5500.noneText"
            />
          );
        if (!opened.form) return <PrerequisiteGate opening={opening} />;
        return <Form5500Layout form={opened.form} />;
      }}
    </QelLoad>
  );
}
