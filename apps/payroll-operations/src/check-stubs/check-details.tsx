import './check-stubs.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { accountNumberOf } from '@vandrel/payroll/account-number';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import type { CheckStubDetails, CheckStubLine } from '@vandrel/payroll/records';
import { useEffect, useEffectEvent, useState } from 'react';
import { withHiddenPay } from '../shared/hidden-pay';
import { nameWithNumber } from '../shared/payees';
import { canOpenDocument, canVoid, openDocument, openVoidCheck } from './stub-actions';
import { StubAmount } from './stub-amount';
import type { Key } from './texts/en';

export interface CheckDetailsProps {
  caid: string;
  checkStubId: string;
  isAdmin: boolean;
  /**
   * True if a professional employer organization (PEO) serves the company. It voids the company's
   * checks itself.
   */
  isHro?: boolean;
  onCheckDetailsLoaded?(details: CheckStubDetails): void;
  /** Called when the user has seen the check. */
  updatePreviewStatus?(checkStubId: string): void;
}

async function detailsOf({
  caid,
  checkStubId: stubId,
  isAdmin,
}: CheckDetailsProps): Promise<CheckStubDetails> {
  const stub = await processedCheckService.stub({ clientId: accountNumberOf(caid), stubId });
  return isAdmin ? (await withHiddenPay(caid, [stub]))[0]! : stub;
}

export function CheckDetails(props: CheckDetailsProps) {
  const { load } = useController(() => loadOnce(() => detailsOf(props)));
  return (
    <QelLoad load={load} header="stubs.detailsFailed" className="check-stub">
      {(stub) => <Details {...props} stub={stub} />}
    </QelLoad>
  );
}

type DetailsProps = CheckDetailsProps & { stub: CheckStubDetails };

function Details({
  caid,
  stub,
  isAdmin,
  isHro,
  onCheckDetailsLoaded,
  updatePreviewStatus,
}: DetailsProps) {
  const text = useText<Key>();
  const dates = useDates();
  const tell = useEffectEvent(() => {
    onCheckDetailsLoaded?.(stub);
    updatePreviewStatus?.(stub.id);
  });
  useEffect(() => tell(), []);
  const { status, checkDate, checkNumber, kind, startDate, endDate } = stub;
  const facts: [Key, string | null | undefined][] = [
    ['stubs.payee', isAdmin ? nameWithNumber(stub.payee) : null],
    ['stubs.checkDate', dates.day(checkDate)],
    ['stubs.payPeriod', dates.period({ startDate, endDate })],
    ['stubs.kind', kind && codeText('stubs.kind.', kind)],
    ['stubs.checkNumber', checkNumber],
  ];
  return (
    <>
      {(status === 'VOID' || status === 'VOIDED') && (
        <QelAlert
          status={status === 'VOID' ? 'INFORMATION' : 'WARNING'}
          text={text(`stubs.about.${status}`, checkNumber ?? '–')}
        />
      )}
      <KeyFigures>
        <KeyFigure label="stubs.net">
          <StubAmount amount={stub.netPayAmount} />
        </KeyFigure>
        <KeyFigure label="stubs.gross">
          <StubAmount amount={stub.grossAmount} />
        </KeyFigure>
        {!stub.payee?.isVendor && (
          <>
            <KeyFigure label="stubs.taxes">
              <StubAmount amount={stub.taxAmount} />
            </KeyFigure>
            <KeyFigure label="stubs.deductions">
              <StubAmount amount={stub.deductionAmount} />
            </KeyFigure>
          </>
        )}
      </KeyFigures>
      <Facts align="end">
        {facts.map(([label, value]) => (
          <Fact key={label} label={label}>
            {value}
          </Fact>
        ))}
      </Facts>
      <Lines stub={stub} />
      <div className="check-stub-actions">
        {isAdmin && !isHro && canVoid(stub) && (
          <QelButton
            text="stubs.setUpAVoidItem"
            autoId="vandrel.app.checkStub.void"
            onClick={() => openVoidCheck(stub, 'CHECK_DETAILS')}
          />
        )}
        {canOpenDocument(stub) && (
          <QelButton
            icon="print-printer"
            text="stubs.openPdfItem"
            autoId="vandrel.app.checkStub.pdf"
            onClick={() => void openDocument(caid, stub)}
          />
        )}
      </div>
    </>
  );
}

const invalid = {
  earnings: 'allEarningsAreInvalid',
  taxes: 'allWitholdingsAreInvalid',
  deductions: 'allDeductionsAreInvalid',
} as const;
const parts = ['earnings', 'taxes', 'deductions'] as const;
type Part = (typeof parts)[number];

/** If all lines of a section are invalid, the section says so when the user opens it. */
const linesOf = (stub: CheckStubDetails, part: Part) => stub[part] ?? [];
const canOpen = (stub: CheckStubDetails, part: Part) =>
  linesOf(stub, part).length > 0 || stub[invalid[part]] === true;

function Lines({ stub }: { stub: CheckStubDetails }) {
  const text = useText<Key>();
  if (!parts.some((part) => canOpen(stub, part))) return null;
  return (
    <table className="check-stub-lines">
      <thead>
        <tr>
          <th scope="col">
            <span className="sr-only">{text('stubs.line')}</span>
          </th>
          <th scope="col">{text('stubs.thisCheck')}</th>
          <th scope="col">{text('stubs.yearToDate')}</th>
        </tr>
      </thead>
      {parts.map((part) => (
        <LinesOf key={part} part={part} stub={stub} />
      ))}
    </table>
  );
}

function LinesOf({ part, stub }: { part: Part; stub: CheckStubDetails }) {
  const text = useText<Key>();
  const [isFolded, setIsFolded] = useState(false);
  const isOpen = canOpen(stub, part) && !isFolded;
  const lines = linesOf(stub, part);
  return (
    <tbody>
      <tr>
        <th scope="rowgroup" colSpan={3}>
          <button
            type="button"
            aria-expanded={isOpen}
            disabled={!canOpen(stub, part)}
            onClick={() => setIsFolded(isOpen)}
          >
            {text(`stubs.${part}`)}
            <QelIcon name="arrow-line-down" />
          </button>
        </th>
      </tr>
      {isOpen && lines.map((line, index) => <Line key={index} line={line} />)}
      {isOpen && lines.length === 0 && (
        <tr>
          <th colSpan={3}>{text('stubs.invalid')}</th>
        </tr>
      )}
    </tbody>
  );
}

function Line({ line: { name, hours, amount, yearToDate } }: { line: CheckStubLine }) {
  const text = useText<Key>();
  return (
    <tr>
      <th scope="row">
        {name || '–'}{' '}
        {bigDecimalOf(hours) && (
          <small>{text('stubs.hours', figureText(bigDecimalOf(hours)))}</small>
        )}
      </th>
      <td>
        <StubAmount amount={amount} />
      </td>
      <td>
        <StubAmount amount={yearToDate} />
      </td>
    </tr>
  );
}
