import { initials } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { matchesMedia } from '@vandrel/framework/device';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import {
  createContext,
  type FormEvent,
  useContext,
  useEffect,
  useId,
  useRef,
  useState,
} from 'react';
import { type PayeeDisplay, toPayeeDisplay } from '../shared/payees';
import type { Key } from './texts/en';

interface PayeePickerFieldProps {
  company: ClientSelectionItem;
  payee: PayeeDisplay | undefined;
  dataTestId: string;
  disabled?: boolean;
  onSelect(payee: PayeeDisplay): void;
}

/** Shows whose check is voided. A click opens the list of all payees. */
export function PayeePickerField({
  company,
  payee,
  dataTestId,
  disabled,
  onSelect,
}: PayeePickerFieldProps) {
  const text = useText<Key>();
  const id = useId();
  const choose = async () => {
    const data: PickerData = { company, payee, testId: dataTestId };
    const chosen = await openDialog(PayeeDialog, data, { width: 560 });
    if (chosen) onSelect(chosen);
  };
  return (
    <ZrtInputContainer className="void-payee" disabled={disabled}>
      <span slot="label" id={id} className="required">
        {text('void.payee')}
      </span>
      <ZrtButton
        data-variant="secondary"
        data-testid={dataTestId}
        aria-describedby={id}
        disabled={disabled}
        onClick={() => void choose()}
      >
        <PayeeSelection payee={payee} testId={`${dataTestId}.selection`} />
      </ZrtButton>
    </ZrtInputContainer>
  );
}

function PayeeSelection({ payee, testId }: { payee: PayeeDisplay | undefined; testId: string }) {
  const text = useText<Key>();
  return (
    <span className="void-payee-shown" data-testid={testId}>
      <Avatar payee={payee} />
      <span>
        <strong>{payee?.name ?? text('void.placeholderSelectionCaption')}</strong>
        <small>
          {payee ? idTextOf(payee, text) : text('void.placeholderSelectionDescription')}
        </small>
      </span>
      <QelIcon name="arrow-solid-down" />
    </span>
  );
}

const idTextOf = ({ displayId }: PayeeDisplay, text: (key: Key, ...args: unknown[]) => string) =>
  displayId && text('void.payeeId', displayId);

function Avatar({ payee }: { payee: PayeeDisplay | undefined }) {
  const { firstName, lastName, name = '', photoId } = payee ?? {};
  const isPerson = Boolean(firstName && lastName);
  const letters = isPerson
    ? initials(firstName, lastName)
    : initials(...name.split(' ').slice(0, 2));
  return <QelAvatar size="small" imageId={photoId} initials={letters} round={isPerson} />;
}

interface PickerData {
  company: ClientSelectionItem;
  payee: PayeeDisplay | undefined;
  testId: string;
}
interface Picking {
  selected: PayeeDisplay | undefined;
  onSelect(payee: PayeeDisplay): void;
  onPick(payee: PayeeDisplay): void;
  testIdPrefix: string;
}
const PickingContext = createContext<Picking | undefined>(undefined);

type Row = PayeeDisplay & { index: number };

const payeesOf = ({ company }: PickerData) =>
  list<Row>()({
    key: ({ id, isVendor, index }) => `${isVendor} ${id || `at ${index}`}`,
    subject: () => company,
    load: async ({ displayId }) => {
      const found = await processedCheckService.payees({ clientId: displayId });
      const payees = sortBy(found.map(toPayeeDisplay), [({ name }) => name.toLowerCase()]);
      return payees.map((payee, index) => ({ ...payee, index }));
    },
    columns: {
      name: { text: 'void.payee', search: true, draw: PayeeOption },
      displayId: { text: '', search: true, hidden: true },
    },
  });

const PayeeDialog = observer(function PayeeDialog({
  data,
  hide,
  cancel,
}: DialogProps<PickerData, PayeeDisplay>) {
  const payees = useController(() => payeesOf(data));
  const [selected, setSelected] = useState(data.payee);
  const form = useRef<HTMLFormElement>(null);
  const hasLoaded = payees.state === 'loaded';
  // False if the search has hidden the selected payee. The user is then looking for another one, so
  // the button is disabled.
  const isSelectedShown = payees.rows.some(
    ({ id, isVendor }) => id === selected?.id && isVendor === selected?.isVendor,
  );
  useEffect(() => {
    const element = form.current;
    if (!hasLoaded || !element) return;
    // The search field appears together with the list. On phones it doesn't get the focus, as the
    // keyboard would cover the list.
    if (!matchesMedia('pointer: coarse'))
      element.querySelector<HTMLElement>('[type="search"]')?.focus();
    // Keeps the dialog's height. Otherwise it would change with each typed letter.
    const height = Math.min(element.offsetHeight, element.parentElement!.clientHeight);
    element.style.minHeight = `${height}px`;
  }, [hasLoaded]);
  /** When the user presses Enter and the search has only one result, this chooses it. */
  const chooseOnlyResult = (event: FormEvent) => {
    event.preventDefault();
    const [first] = payees.rows;
    if (first?.id && payees.rows.length === 1) hide(first);
  };
  return (
    <DialogFrame
      title="void.choosePayee"
      testId={`${data.testId}.dialog`}
      actions={
        <>
          <QelButton text="qel.core.label.cancel" onClick={() => cancel()} />
          <QelButton
            kind="primary"
            text="void.choose"
            disabled={!isSelectedShown}
            onClick={() => hide(selected)}
          />
        </>
      }
    >
      <PickingContext
        value={{ selected, onSelect: setSelected, onPick: hide, testIdPrefix: data.testId }}
      >
        <form ref={form} onSubmit={chooseOnlyResult}>
          <QelList
            list={payees}
            label="void.payees"
            empty={<QelEmptyStateMessage title="void.noPayees" />}
          />
        </form>
      </PickingContext>
    </DialogFrame>
  );
});

/** Arrow keys only select a payee. Enter or a click chooses it and closes the list. */
function PayeeOption({ row }: { row: Row }) {
  const text = useText<Key>();
  const { selected, onSelect, onPick, testIdPrefix } = useContext(PickingContext)!;
  const testId = `${testIdPrefix}.options.${row.index}`;
  const isSelected = selected?.id === row.id && selected.isVendor === row.isVendor;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the radio button in it has the keys.
    <label
      className="void-payee-shown"
      data-testid={testId}
      onClick={({ detail }) => {
        // Arrow keys also cause a click, with 0 as its detail.
        if (detail > 0 && row.id) onPick(row);
      }}
    >
      <input
        type="radio"
        name="payee"
        value={row.name}
        checked={isSelected}
        disabled={!row.id}
        onChange={() => onSelect(row)}
        onKeyDown={({ key }) => {
          if (key === 'Enter') onPick(row);
        }}
      />
      <Avatar payee={row} />
      <span>
        <strong data-testid={`${testId}.name`}>{row.name}</strong>
        {row.displayId && <small data-testid={`${testId}.id`}>{idTextOf(row, text)}</small>}
      </span>
    </label>
  );
}
