import './tasks.css';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { TileHost } from '@vandrel/framework/kit/tile-host';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useSubappRegistration } from '@vandrel/framework/subapps';

/** What the user has to see to, whatever area it comes from: each offers a tile `on` this page, which is there while it has something. */
export function TasksPage() {
  useSubappRegistration();
  return (
    <div className="tasks">
      <QelUnifiedHeader titleKey="tasks.title" />
      <TileHost empty={<QelEmptyStateMessage icon="quon-g-app-glyph-tasks" title="tasks.none" description="tasks.noneText" />} />
    </div>
  );
}
