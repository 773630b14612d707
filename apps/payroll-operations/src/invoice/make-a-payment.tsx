import '../health/health.css';
import './invoice.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { type Place, usePlace } from '@vandrel/framework/place';
import type { Invoice } from '@vandrel/payroll/records';
import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { HealthFlow } from '../health/flow';
import { HealthHeader } from '../health/health-header';
import { InvoicePayments } from './invoice-payments';
import { PaymentForm } from './payment-form';
import type { Key } from './texts/en';

class InvoiceController {
  private readonly payments = inject(InvoicePayments);
  /** Loads the state of the company's invoice, and resolves with the company's id. */
  readonly invoiceState = new Load(async (caid: string) => {
    await this.payments.findOut(caid).catch((error) => {
      // If it isn't known whether the payment arrived, the page says so itself, and still shows the
      // invoice.
      if (this.payments.phaseOf(caid) !== 'unknown') throw error;
    });
    return caid;
  });

  connect({ company }: Place) {
    return company && this.invoiceState.start(company.caid);
  }
}

/** Shows the invoice that holds up a company's payrolls, and lets the user pay it. */
export const MakeAPayment = observer(function MakeAPayment() {
  const flow = useController(() => new HealthFlow());
  const { invoiceState } = useController(() => new InvoiceController());
  const { company } = usePlace();
  return (
    <div className="health">
      <HealthHeader flow={flow} title="invoice.title" />
      <QelLoad
        autoId="ARHoldRemediationRetryLoading"
        key={company?.caid}
        load={invoiceState}
        header="invoice.paymentLoadErrorMessage"
        maxRetries={3}
        skeleton={<Skeleton />}
      >
        {(caid) => <InvoiceStage caid={caid} flow={flow} />}
      </QelLoad>
    </div>
  );
});

const Skeleton = () => (
  <div className="health-bones">
    <ZrtSkeletalBone data-size="s" />
    <ZrtSkeletalBone data-size="s" />
  </div>
);

interface InvoiceStageProps {
  caid: string;
  flow: HealthFlow;
}

/** Shows the form that pays the invoice, or the confirmation once it is paid. */
const InvoiceStage = observer(function InvoiceStage({ caid, flow }: InvoiceStageProps) {
  const invoice = inject(InvoicePayments).invoiceOf(caid);
  if (!invoice) return <QelEmptyStateMessage icon="notification-checked" title="invoice.none" />;
  if (invoice.paidAt) return <Complete invoice={invoice} flow={flow} />;
  return (
    <section className="health-card invoice">
      <Details invoice={invoice} />
      <PaymentForm key={invoice.holdId} caid={caid} invoice={invoice} />
    </section>
  );
});

function Details({ invoice }: { invoice: Invoice }) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <>
      <p>{text('invoice.why')}</p>
      <Facts>
        <Fact label="invoice.number">{invoice.number}</Fact>
        <Fact label="invoice.dueDate">{dates.day(invoice.dueDate)}</Fact>
        <Fact label="invoice.amount">{`$${qelCurrency(invoice.amount)}`}</Fact>
      </Facts>
    </>
  );
}

function Complete({ invoice, flow }: { invoice: Invoice; flow: HealthFlow }) {
  const text = useText<Key>();
  const { clientLegalName, clientAccountNumber, amount } = invoice;
  const place = useRef<HTMLElement>(null);
  // Leads back to the payroll or to the issues, if the user came from there.
  const back = flow.isFromPayroll ? (
    <QelButton kind="primary" text="invoice.toPayroll" onClick={flow.openPayroll} />
  ) : (
    flow.isFromIssues && (
      <QelButton
        kind="primary"
        text="health.successDialog.backToPreflight"
        onClick={flow.openIssues}
      />
    )
  );
  // The button that was pressed is gone, so the focus moves here.
  useLayoutEffect(() => place.current?.focus(), []);
  return (
    <>
      <section
        ref={place}
        tabIndex={-1}
        className="health-card health-card-done"
        data-testid="ARHoldRemediation.emptyState"
        role="status"
      >
        <QelIcon name="notification-checked" />
        <div>
          <h2>
            {clientLegalName ? `${clientLegalName} (${clientAccountNumber})` : clientAccountNumber}
          </h2>
          <p>{text('invoice.complete', `$${qelCurrency(amount)}`)}</p>
        </div>
      </section>
      <p>{text('invoice.paid')}</p>
      <div className="health-actions">
        <QelButton
          kind={back ? 'secondary' : 'primary'}
          text="invoice.toDashboard"
          onClick={flow.openDashboard}
        />
        {back}
      </div>
    </>
  );
}
