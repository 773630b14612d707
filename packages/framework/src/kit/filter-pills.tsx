import './filter-pills.css';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { useController } from '../controller/controller';
import { ErrorHandler } from '../error-displays/error-displays';
import type { Choice, Filters, FilterTable } from '../filters/filters';
import type { ClientSelectionItem } from '../global-state/types';
import { inject } from '../injector/injector';
import { Load } from '../load/load';
import { useText } from '../locale/locale';
import { Phrase } from '../messages/phrase';
import { usePlace } from '../place/place';
import { useOwnText } from '../texts/texts';
import { QelButton } from './button';
import { IconButton } from './icon-button';
import { type KitProps, outerProps } from './kit-props';
import { QelOptionSelector } from './selector';

export interface QelFilterPillsProps<F extends FilterTable> extends Omit<KitProps, 'children'> {
  filters: Filters<F>;
  /** For analytics. Called when the user opens or cancels a filter. */
  onUse?(step: 'open' | 'cancel'): void;
}

/**
 * A button for each filter of a list, with its current choice. Changes in an open filter have no
 * effect until the user applies them.
 */
export const QelFilterPills = observer(function QelFilterPills({
  filters,
  onUse,
  ...outer
}: QelFilterPillsProps<any>) {
  return (
    <div {...outerProps('qel-filter-pills', outer)}>
      {filters.pills.map((name) => (
        <FilterPill
          key={name}
          filters={filters}
          name={name}
          onUse={onUse}
          autoId={outer.autoId && `${outer.autoId}.${name}`}
        />
      ))}
      <FilterRefusals filters={filters} />
    </div>
  );
});

/** Shows why the changed filters can't be applied. */
export const FilterRefusals = observer(function FilterRefusals({
  filters,
}: {
  filters: Filters<any>;
}) {
  if (filters.refusals.length === 0) return null;
  return (
    <ZrtFormError role="alert">
      {filters.refusals.map((refusal) => (
        <p key={refusal}>
          <Phrase text={refusal} />
        </p>
      ))}
    </ZrtFormError>
  );
});

interface FilterPillProps {
  filters: Filters<any>;
  name: string;
  autoId?: string;
  onUse: QelFilterPillsProps<any>['onUse'];
}

const FilterPill = observer(function FilterPill({ filters, name, autoId, onUse }: FilterPillProps) {
  const translate = useText();
  const own = useOwnText();
  const errorDisplayId = useId();
  const { company } = usePlace();
  const filter = filters.table[name]!;
  const text = filters.textOf(name);
  const isLoaded = filter.kind === 'chosen';
  const loadedOptions = useController(
    () =>
      new Load(async (of: ClientSelectionItem | undefined) =>
        filter.kind === 'chosen' && of ? filter.load(of) : [],
      ),
  );
  const optionTexts: Readonly<Record<string, string>> =
    filter.kind === 'options' ? filter.texts : {};
  const fixedOptions = Object.entries(optionTexts).map(([id, key]) => ({
    id,
    name: translate(key),
  }));
  const options: readonly Choice[] = isLoaded ? (loadedOptions.value ?? []) : fixedOptions;
  // A filter with loaded options keeps their names. One with fixed options only keeps their ids.
  const applied: readonly Choice[] = isLoaded
    ? filters.applied[name]
    : fixedOptions.filter(({ id }) => filters.applied[name].includes(id));

  const apply = (choices: readonly Choice[]) => {
    filters.edit({ [name]: isLoaded ? choices : choices.map((choice) => choice.id) });
    // Filters that were refused earlier may be valid together with this one, so all of them are
    // applied.
    if (filters.refusals.length > 0) filters.apply();
    else filters.apply(name);
  };
  const open = async () => {
    onUse?.('open');
    if (!isLoaded) return;
    await loadedOptions.clearAndLoad(company);
    if (loadedOptions.state === 'failed')
      inject(ErrorHandler).createErrorHandler(errorDisplayId)(loadedOptions.error);
  };
  const label = translate(text);
  const appliedText =
    applied.length > 1 ? own('qel.core.selector.count', applied.length) : applied[0]?.name;
  const labelWithChoice = appliedText ? `${label}: ${appliedText}` : label;
  return (
    <span className="qel-filter-pill" data-set={applied.length > 0 || undefined}>
      <QelOptionSelector
        autoId={autoId}
        header={text}
        multiple
        displayMember="name"
        options={options}
        value={applied}
        loading={isLoaded && loadedOptions.state === 'loading'}
        errorDisplayId={isLoaded ? errorDisplayId : undefined}
        onOpen={() => void open()}
        onCancel={() => onUse?.('cancel')}
        onApply={(selection) =>
          apply(selection.map(({ id, name }) => ({ id: String(id), name: String(name) })))
        }
        launcher={
          <QelButton
            size="small"
            icon={appliedText ? undefined : 'cross-plus'}
            text={labelWithChoice}
          />
        }
      />
      {appliedText && (
        <IconButton
          icon="cross-close"
          label={own('qel.core.capsule.remove', labelWithChoice)}
          onClick={() => apply([])}
        />
      )}
    </span>
  );
});
