import './filter-dialog.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { without } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useId, useRef, useState } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { useController } from '../controller/controller';
import { type DialogProps, openDialog } from '../dialogs/dialogs';
import type { Choice, Filter, Filters, FilterTable } from '../filters/filters';
import type { ClientSelectionItem } from '../global-state/types';
import { inject } from '../injector/injector';
import { Load } from '../load/load';
import { LocaleService, useText } from '../locale/locale';
import type { Place } from '../place/place';
import { useOwnText } from '../texts/texts';
import { isValidDayRange, QelDayRange } from './day-range';
import { DialogFrame } from './dialog-frame';
import { ChoiceBoxes, type ChoiceFieldProps, ChoiceSearch } from './filter-fields';
import { FilterRefusals } from './filter-pills';
import { ChoiceTree } from './filter-tree';
import { QelFold } from './fold';
import { QelIcon } from './icon';
import { type KitProps, outerProps } from './kit-props';
import { QelLoad } from './load';

export interface QelFilterDialogProps<F extends FilterTable> extends Omit<KitProps, 'children'> {
  filters: Filters<F>;
  names: readonly (keyof F & string)[];
  /**
   * A filter with few options, which are also shown beside the button. Each option then takes a
   * single click.
   */
  quick?: keyof F & string;
  collapsible?: boolean;
  disabled?: boolean;
  /** For analytics. Called when the user opens, applies or cancels the filters. */
  onUse?(step: FilterEvent): void;
  ids?: FilterIds;
}
interface FilterIds {
  button: string;
  /**
   * Returns the automation id of a filter. ".title" is added for its title, and the index of each
   * checkbox, from 0.
   */
  filter(name: string): string;
}
export type FilterEvent = 'open' | 'apply' | 'cancel';

/**
 * A button that opens a dialog with many filters. The button shows how many of them are in use:
 *
 *     <QelList list={list} tools={<QelFilterDialog filters={list.filters} names={['status', 'unit']} />} />
 */
export const QelFilterDialog = observer(function QelFilterDialog<F extends FilterTable>(
  props: QelFilterDialogProps<F>,
) {
  const { filters, names, quick, collapsible, disabled, onUse, ids, ...outer } = props;
  const own = useOwnText();
  const choices = useController(() => new Choices(filters));
  const count = filters.countOf(names);
  const open = async () => {
    onUse?.('open');
    filters.cancel();
    choices.load(names);
    const data: DialogData = { filters, names, choices, collapsible, ids };
    const isApplied = await openDialog(Dialog, data, { name: `${id}.dialog`, width: 520 });
    onUse?.(isApplied ? 'apply' : 'cancel');
    filters.cancel();
  };
  return (
    <div {...outerProps('qel-filter-bar', outer)}>
      {names.length > 0 && (
        <ZrtButton
          className="qel-button"
          data-variant="tertiary"
          data-testid={ids?.button ?? `${id}.link`}
          disabled={disabled}
          onClick={() => void open()}
        >
          <QelIcon name="filter-slider" />
          <span data-testid={`${id}.header`}>{own('qel.core.filter.open')}</span>
          {count > 0 && (
            <>
              <ZrtTag data-variant="blue" data-testid={`${id}.count`}>
                {count}
              </ZrtTag>
              <span className="sr-only">{own('qel.core.filter.applied')}</span>
            </>
          )}
        </ZrtButton>
      )}
      {quick && <QuickOptions filters={filters} name={quick} onUse={onUse} />}
    </div>
  );
});

/** The beginning of the automation ids in this file. */
const id = 'qel.filter';

interface QuickOptionsProps {
  filters: Filters<any>;
  name: string;
  onUse?(step: FilterEvent): void;
}

const QuickOptions = observer(function QuickOptions({ filters, name, onUse }: QuickOptionsProps) {
  const text = useText();
  const { texts } = filters.table[name] as Extract<Filter, { kind: 'options' }>;
  const chosenIds: readonly string[] = filters.applied[name];
  const toggle = (option: string) => {
    const nextChosen = chosenIds.includes(option)
      ? without(chosenIds, option)
      : [...chosenIds, option];
    // The options keep the order in which they are shown.
    filters.edit({ [name]: Object.keys(texts).filter((one) => nextChosen.includes(one)) });
    filters.apply(name);
    onUse?.('apply');
  };
  return (
    <fieldset className="qel-filter-quick">
      <legend className="sr-only">{text(filters.textOf(name))}</legend>
      {Object.entries(texts).map(([option, key]) => (
        <ZrtButton
          key={option}
          data-size="small"
          data-testid={`${id}.quick.${option}`}
          aria-pressed={chosenIds.includes(option)}
          onClick={() => toggle(option)}
        >
          {text(key)}
        </ZrtButton>
      ))}
    </fieldset>
  );
});

/**
 * The options of each filter. They are loaded when the user opens the dialog. The next time, the
 * earlier options are shown while they load again.
 */
class Choices {
  private loads = new Map<string, Load<readonly Choice[]>>();

  constructor(private readonly filters: Filters<any>) {}

  connect({ company }: Place) {
    const { table } = this.filters as Filters;
    this.loads = new Map(
      Object.entries(table).map(([name, filter]) => [
        name,
        new Load(() => choicesOf(filter, company)),
      ]),
    );
    return [...this.loads.values()].map((load) => load.end);
  }
  load(names: readonly string[]) {
    for (const name of names) void this.loadOptions(name);
  }
  private async loadOptions(name: string) {
    const load = this.loadOf(name);
    await (load.value ? load.reload() : load.clearAndLoad());
    const { table, edited } = this.filters;
    const loadedIds = new Set(load.value?.map(({ id }) => id));
    if (!table[name].hasAll || loadedIds.size === 0) return;
    const existing = edited[name].filter(({ id }: Choice) => loadedIds.has(id));
    this.filters.edit({ [name]: existing });
  }
  readonly loadOf = (name: string) => this.loads.get(name)!;
}

async function choicesOf(
  filter: Filter,
  company: ClientSelectionItem | undefined,
): Promise<readonly Choice[]> {
  if (company && filter.isFor && !(await filter.isFor(company))) return [];
  if (filter.kind === 'options')
    return Object.entries(filter.texts).map(([id, key]) => ({
      id,
      name: inject(LocaleService).text(key),
    }));
  return filter.kind === 'chosen' && company ? filter.load(company) : [];
}

interface DialogData {
  filters: Filters<any>;
  names: readonly string[];
  choices: Choices;
  collapsible?: boolean;
  ids?: FilterIds;
}

/** The dialog with the filters. Changes have no effect until the user applies them. */
const Dialog = observer(function Dialog({ data, hide }: DialogProps<DialogData, true>) {
  const { filters, names, choices } = data;
  const own = useOwnText();
  const isReady = (name: string) => {
    const filter = filters.table[name]!;
    return filter.kind !== 'given' || isValidDayRange(filters.edited[name], filter.mostDays!);
  };
  const apply = () => {
    if (!names.every(isReady)) return;
    const isApplied = filters.apply(...names);
    if (isApplied) hide(true);
  };
  return (
    <DialogFrame
      testId={`${id}.dialog`}
      title={<span data-testid={`${id}.header.filters`}>{own('qel.core.filter.title')}</span>}
      actions={
        <>
          <ZrtButton data-variant="tertiary" data-testid={`${id}.cancel`} onClick={() => hide()}>
            {own('qel.core.label.cancel')}
          </ZrtButton>
          <ZrtButton data-variant="secondary" data-testid={`${id}.reset`} onClick={filters.reset}>
            {own('qel.core.filter.reset')}
          </ZrtButton>
          <ZrtButton data-variant="primary" data-testid={`${id}.apply`} onClick={apply}>
            {own('qel.core.label.apply')}
          </ZrtButton>
        </>
      }
    >
      {/* While a filter is loading, it can't take the focus. This element takes it instead, and Tab then leads to the first filter. */}
      {/* biome-ignore lint/a11y/useSemanticElements: each filter names its own fields. */}
      <div
        className="qel-filters"
        role="group"
        aria-label={own('qel.core.filter.title')}
        tabIndex={-1}
        data-autofocus={names.some((name) => !choices.loadOf(name).value) || undefined}
      >
        {names.map((name) => (
          <Row key={name} name={name} {...data} />
        ))}
        <FilterRefusals filters={filters} />
      </div>
    </DialogFrame>
  );
});

const Row = observer(function Row({
  name,
  filters,
  choices,
  collapsible,
  ids,
}: DialogData & { name: string }) {
  const text = useText();
  const title = useId();
  const content = useRef<HTMLDivElement>(null);
  const [isOpen, setIsOpen] = useState(true);
  const filter = filters.table[name]!;
  const load = choices.loadOf(name);
  const isListed = filter.kind === 'options' || (filter.kind === 'chosen' && !filter.Field);
  if (isListed && load.value?.length === 0) return null;
  const autoId = ids?.filter(name);
  const toggle = (next: boolean) => {
    // A filter with an invalid field can't be collapsed, so that the error stays visible.
    if (next || !content.current!.querySelector('[aria-invalid="true"]')) setIsOpen(next);
  };
  return (
    <section aria-labelledby={title}>
      <h3 id={title}>
        {collapsible ? (
          <QelFold
            aria-controls={`${title}-content`}
            open={isOpen}
            onToggle={toggle}
            {...autoIdProps(autoId && `${autoId}.title`)}
          >
            {text(filters.textOf(name))}
          </QelFold>
        ) : (
          text(filters.textOf(name))
        )}
      </h3>
      <div ref={content} id={`${title}-content`} hidden={!isOpen} {...autoIdProps(autoId)}>
        {filter.kind === 'given' ? (
          <QelDayRange
            value={filters.edited[name]}
            mostDays={filter.mostDays!}
            onChange={(days) => filters.edit({ [name]: days })}
          />
        ) : (
          <QelLoad load={load}>
            {(options) => (
              <Field
                name={name}
                labelledBy={title}
                filters={filters}
                options={options}
                autoId={autoId}
              />
            )}
          </QelLoad>
        )}
      </div>
    </section>
  );
});

interface FieldProps extends Pick<ChoiceFieldProps, 'name' | 'labelledBy' | 'options' | 'autoId'> {
  filters: Filters<any>;
}

const Field = observer(function Field({ filters, ...props }: FieldProps) {
  const { name, options } = props;
  const filter = filters.table[name]!;
  const value = filters.edited[name];
  const edit = (next: readonly (Choice | string)[]) => filters.edit({ [name]: next });
  if (filter.kind === 'options') {
    const chosen = options.filter(({ id }) => value.includes(id));
    return (
      <ChoiceBoxes
        {...props}
        value={chosen}
        opposites={filter.opposites}
        onChange={(next) => edit(next.map(({ id }) => id))}
      />
    );
  }
  if (filter.kind === 'chosen' && filter.Field)
    return <filter.Field value={value} onChange={edit} />;
  const field = { ...props, value, onChange: edit };
  if (options.some(({ children }) => children)) return <ChoiceTree {...field} />;
  const { areFew, isSingle, isPath } = filter as Extract<Filter, { kind: 'chosen' }>;
  return areFew ? (
    <ChoiceBoxes {...field} />
  ) : (
    <ChoiceSearch {...field} isSingle={isSingle} isPath={isPath} />
  );
});
