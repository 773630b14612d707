import './filing.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Downloads } from '../../shared/downloads';
import { KeptPageContext } from '../../shared/kept-page-context';
import { RetirementPageFrame } from '../../shared/page-frame';
import { canDownloadFile } from '../../shared/pay-figures';
import type { PlanCompany } from '../../shared/records';
import { can } from '../../shared/remote';
import type { Form5500PageContext } from '../entry';
import { type Filing, type Form8955, filingRels } from '../records';
import { Form8955Loader } from './form8955';
import { Form8955Facts, Form8955Fields } from './form8955-fields';
import { Form8955People } from './form8955-people';
import { download8955Report } from './reports';
import type { Key } from './texts/en';

/** The page with the yearly form about employees who left with a right to a later pension. */
export const Form8955SSAApp = observer(function Form8955SSAApp() {
  const { pageContext } = useController(
    () => new KeptPageContext<Form5500PageContext>('retirement.form8955'),
  );
  return (
    <RetirementPageFrame>
      {({ company }) => pageContext && <Opened company={company} ffhId={pageContext.ffhId} />}
    </RetirementPageFrame>
  );
});

function Opened({ company, ffhId }: { company: PlanCompany; ffhId: number | undefined }) {
  const { load } = useController(() => new Form8955Loader(company, ffhId));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" />}>
      {(opened) =>
        opened ? (
          <Form {...opened} />
        ) : (
          <QelEmptyStateMessage
            className="zrt-container"
            icon="ico_document_list"
            title="form8955.none"
            description="form8955.noneText"
          />
        )
      }
    </QelLoad>
  );
}

const Form = observer(function Form({ filing, record }: { filing: Filing; record: Form8955 }) {
  const text = useText<Key>();
  const [downloads] = useState(() => new Downloads());
  const canSave = can(filing, filingRels.saveForm8955);
  return (
    <div className="ssa">
      <QelCard
        header={text('form8955.year', filing.filingYear)}
        description={canSave ? undefined : 'form8955.onlyLook'}
        headerActions={
          canDownloadFile(filing) && (
            <QelButton
              icon="zarnet-i-doc-type-pdf"
              text="form8955.download"
              loading={downloads.isSaving('')}
              onClick={() => void downloads.save('', () => download8955Report(filing))}
            />
          )
        }
      >
        {canSave ? (
          <Form8955Fields filing={filing} record={record} />
        ) : (
          <Form8955Facts record={record} />
        )}
      </QelCard>
      <Form8955People filing={filing} record={record} />
    </div>
  );
});
