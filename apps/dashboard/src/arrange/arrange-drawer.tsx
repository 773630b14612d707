import './arrange.css';
import {
  type Arrangement,
  arranged,
  readArrangement,
  rearranged,
  saveArrangement,
  type TileChoice,
} from '@vandrel/framework/arrangement';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { moved, QelReorderableList } from '@vandrel/framework/kit/reorderable-list';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { readTexts } from '@vandrel/framework/manifests';
import { Tracker } from '@vandrel/framework/tracking';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Key } from './texts/en';

export interface ArrangeDrawerContext {
  /** The id of the dashboard that the user customizes. */
  page: string;
  /** All tiles that the dashboard can show, in the default order. */
  tiles: readonly TileChoice[];
}

interface Arranging {
  former: Arrangement;
  /** The ids of the visible tiles, in their order. */
  shownIds: readonly string[];
}

const idsOf = (tiles: readonly TileChoice[]) => tiles.map(({ id }) => id);
const visibleIdsOf = ({ order, hidden }: Arrangement, ids: readonly string[]) =>
  arranged(ids, order).filter((id) => !hidden.includes(id));

/** The visible tiles of each template. */
const templates = {
  usual: (ids: readonly string[]) => ids,
  short: (ids: readonly string[]) => ids.slice(0, 4),
};

const arrangeDrawer = () =>
  new EditDrawer({
    async open({ page, tiles }: ArrangeDrawerContext): Promise<Arranging> {
      const ids = idsOf(tiles);
      const [former] = await Promise.all([readArrangement(page), readTexts('tiles', ids)]);
      return { former, shownIds: visibleIdsOf(former, ids) };
    },
    save({ former, shownIds }, { page, tiles }) {
      Tracker.marks.set('Drawer Save Clicked', { category: 'Dashboard', label: page });
      return saveArrangement(page, rearranged(former, idsOf(tiles), shownIds));
    },
    onLeave({ cause = 'navigate' }) {
      if (cause !== 'saved')
        Tracker.events.fire('drawerClose', { category: 'Dashboard', closeMethod: cause });
    },
    toast: 'arrange.saved',
  });

export const ArrangeDrawer = observer(function ArrangeDrawer() {
  const edit = useController(arrangeDrawer);
  const [isChoosingTemplate, setIsChoosingTemplate] = useState(false);
  const { tiles = [] } = edit.context ?? {};
  const ids = idsOf(tiles);

  const showTemplates = async () => {
    if (edit.isSending) return;
    try {
      await inject(FormManager).dirtyPrompt(edit.formId);
    } catch {
      return;
    }
    edit.change({ shownIds: visibleIdsOf(edit.value!.former, ids) });
    setIsChoosingTemplate(true);
  };
  const applyTemplate = (template: keyof typeof templates) => {
    edit.change({ shownIds: templates[template](ids) });
    setIsChoosingTemplate(false);
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title="arrange.title"
      save={isChoosingTemplate ? null : undefined}
      actions={
        isChoosingTemplate ? (
          <QelButton
            kind="tertiary"
            text="arrange.templates.back"
            onClick={() => setIsChoosingTemplate(false)}
          />
        ) : (
          <QelButton
            kind="tertiary"
            text="arrange.templates"
            onClick={() => void showTemplates()}
          />
        )
      }
    >
      {({ shownIds }) =>
        isChoosingTemplate ? (
          <Templates choose={applyTemplate} />
        ) : (
          <ArrangedTiles
            tiles={tiles}
            shownIds={shownIds}
            onChange={(next) => edit.change({ shownIds: next })}
          />
        )
      }
    </EditDrawerFrame>
  );
});

function Templates({ choose }: { choose(template: keyof typeof templates): void }) {
  const text = useText<Key>();
  return (
    <section className="arrange-part">
      <h3>{text('arrange.templates.title')}</h3>
      <QelCardList>
        {(['usual', 'short'] as const).map((template) => (
          <QelRow key={template} onOpen={() => choose(template)}>
            <span className="arrange-template">
              <strong>{text(`arrange.template.${template}`)}</strong>
              <small>{text(`arrange.template.${template}.text`)}</small>
            </span>
          </QelRow>
        ))}
      </QelCardList>
    </section>
  );
}

interface ArrangedTilesProps {
  tiles: readonly TileChoice[];
  shownIds: readonly string[];
  onChange(shown: readonly string[]): void;
}

function ArrangedTiles({ tiles, shownIds, onChange }: ArrangedTilesProps) {
  const text = useText<Key>();
  const names = new Map(tiles.map(({ id, title }) => [id, text(title as Key)]));
  const nameOf = (id: string) => names.get(id) ?? id;
  const hiddenTiles = tiles.filter(({ id }) => !shownIds.includes(id));
  const hint = DeviceProfile.isDesktop ? 'arrange.order.text' : 'arrange.order.touch';
  return (
    <>
      <section className="arrange-part">
        <h3>{text('arrange.order')}</h3>
        <p>{text(shownIds.length > 0 ? hint : 'arrange.order.none')}</p>
        <QelReorderableList
          label={text('arrange.order')}
          items={shownIds}
          idOf={(id) => id}
          nameOf={nameOf}
          onMove={(from, to) => onChange(moved(shownIds, from, to))}
          remove={{
            label: (name) => text('arrange.hide', name),
            take: (gone) => onChange(shownIds.filter((id) => id !== gone)),
          }}
        />
      </section>
      {hiddenTiles.length > 0 && (
        <section className="arrange-part">
          <h3>{text('arrange.hidden')}</h3>
          <QelCardList>
            {hiddenTiles.map(({ id }) => (
              <li key={id}>
                <span>{nameOf(id)}</span>
                <QelButton
                  kind="tertiary"
                  size="small"
                  icon="cross-plus"
                  text="arrange.show"
                  onClick={() => onChange([...shownIds, id])}
                >
                  <span className="sr-only">{nameOf(id)}</span>
                </QelButton>
              </li>
            ))}
          </QelCardList>
        </section>
      )}
    </>
  );
}
