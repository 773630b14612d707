import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { useRef } from 'react';
import type { Key } from '../texts/en';

interface ViewMenuProps<View extends string> {
  /** Only the views that have data. */
  views: readonly { id: View; text: Key }[];
  value: View;
  onChange(view: View): void;
  /** Called when the menu closes and the user hasn't chosen a view. */
  onCloseWithoutChoice(): void;
  autoId?: string;
}

export function ViewMenu<View extends string>({
  views,
  value,
  onChange,
  onCloseWithoutChoice,
  autoId,
}: ViewMenuProps<View>) {
  const text = useText<Key>();
  const hasChosen = useRef(false);
  if (views.length < 2) return null;
  const choose = (view: View) => {
    hasChosen.current = true;
    if (view !== value) onChange(view);
  };
  return (
    <QelFlyout
      header="hr.insights.views"
      launcher={<IconButton icon="filter-slider" label={text('hr.insights.views')} />}
      onOpen={() => {
        hasChosen.current = false;
      }}
      onClose={() => {
        if (!hasChosen.current) onCloseWithoutChoice();
      }}
      autoId={autoId}
    >
      {views.map(({ id, text: name }) => (
        <QelFlyoutRow
          key={id}
          text={name}
          autoId={autoId && `${autoId}.${id}`}
          onClick={() => choose(id)}
        >
          {id === value && (
            <>
              <span className="sr-only">{text('hr.insights.shown')}</span>
              <QelIcon name="check" />
            </>
          )}
        </QelFlyoutRow>
      ))}
    </QelFlyout>
  );
}
