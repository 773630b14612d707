import './print.css';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { Money } from '@vandrel/framework/kit/money';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { isNonZero } from '@vandrel/payroll/figures';
import { observer } from 'mobx-react-lite';
import type { PayrollCheck } from '../../model/payroll-check';
import { CheckPreviewService } from '../../services/pay-entry-services';
import { PayrollState } from '../../state/payroll-state';
import {
  type OpenDocumentCallback,
  PrintCheckPreviewService,
  tryToOpenDocument,
} from './print-services';
import { WaitingDocument } from './waiting-document';

export interface CheckPreviewContext {
  check: PayrollCheck;
}

const autoId = 'vandrel.app.payroll.drawer.checkPreview';
const messages = `${autoId}.messages`;

class CheckPreview {
  readonly state = inject(PayrollState);
  readonly drawer = new DrawerBase<CheckPreviewContext>();
  readonly loading = new Load(() => this.calculate());
  readonly printing = new Action((check: PayrollCheck) => this.print(check), messages);
  /** Opens the finished document. Set if the browser blocked it and needs another click. */
  document: OpenDocumentCallback | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.loading.clearAndLoad() });
    return this.loading.end;
  }

  private async calculate(): Promise<PayrollCheck | undefined> {
    const { key, selectedPayPeriod } = this.state;
    const { check } = this.drawer.context ?? {};
    if (!check || !selectedPayPeriod) return undefined;
    const { previewedCheck } = await inject(CheckPreviewService).previewCheck(
      key.clientId,
      selectedPayPeriod.primaryId,
      check,
    );
    return previewedCheck;
  }

  private async print(previewedCheck: PayrollCheck) {
    const { client, selectedPayPeriod, isPayMasked } = this.state;
    if (!selectedPayPeriod) return;
    const document = await inject(PrintCheckPreviewService).renderCheckPreview({
      payPeriodId: selectedPayPeriod.primaryId,
      previewedCheck,
      isPayMasked,
      workerName: previewedCheck.payee.getFullNameV2({ isFirstNameFirst: true }),
      clientName: client?.displayName ?? '',
    });
    await this.open(document);
  }
  async open(document: OpenDocumentCallback): Promise<void> {
    const isOpen = await tryToOpenDocument(document);
    this.document = isOpen ? undefined : document;
  }
}

/** Shows the check as the service would calculate it now, without saving it. */
export const CheckPreviewDrawer = observer(function CheckPreviewDrawer() {
  const preview = useController(() => new CheckPreview());
  const { document, drawer, loading } = preview;
  const { value: check } = loading;
  const print = check && (
    <QelButton
      icon="print-printer"
      text="payroll.preview.print"
      autoId={`${autoId}.print`}
      loading={preview.printing.isRunning}
      onClick={() => void preview.printing.run(check)}
    />
  );
  return (
    <DrawerFrame
      title="payroll.preview.title"
      subtitle={drawer.context?.check.isUIDirty() && 'payroll.preview.text'}
      actions={print}
    >
      <QelMessages id={messages} />
      {document && <WaitingDocument onOpen={() => void preview.open(document)} />}
      <QelLoad load={loading} header="payroll.preview.failed">
        {(calculated) => <Figures check={calculated} />}
      </QelLoad>
    </DrawerFrame>
  );
});

const keyFigures = [
  { label: 'payroll.preview.net', name: 'netPayAmount' },
  { label: 'payroll.preview.gross', name: 'grossAmount' },
  { label: 'payroll.preview.taxes', name: 'taxAmount' },
  { label: 'payroll.preview.deductions', name: 'deductionAmount' },
] as const;

const Figures = observer(function Figures({ check }: { check: PayrollCheck }) {
  const allLines = [...check.addsToPayEarnings, ...check.otherItemEarnings, ...check.deductions];
  const lines = allLines.filter((line) => isNonZero(line.total));
  const taxes = check.withholdings.filter((tax) => isNonZero(tax.taxAmount));
  return (
    <div className="payroll-preview">
      <KeyFigures>
        {keyFigures.map(({ label, name }) => (
          <KeyFigure key={name} label={label}>
            <Money amount={check[name]} />
          </KeyFigure>
        ))}
      </KeyFigures>
      <QelCard header={check.payee.getFullNameV2({ isFirstNameFirst: true })}>
        <QelCardList>
          {lines.map((line) => (
            <li key={line.correlationId}>
              <span>{line.name}</span>
              <Money amount={line.total} />
            </li>
          ))}
          {taxes.map((tax) => (
            <li key={tax.id}>
              <span>{tax.name}</span>
              <Money amount={tax.taxAmount} />
            </li>
          ))}
        </QelCardList>
      </QelCard>
    </div>
  );
});
