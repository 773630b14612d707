import './tasks.css';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useSubappRegistration } from '@vandrel/framework/subapps';

/**
 * The page with the user's tasks from all areas. An area adds a tile with `pages: ['TASKS']`, which
 * is hidden while it has no tasks.
 */
export function TasksPage() {
  useSubappRegistration();
  return (
    <div className="tasks">
      <QelUnifiedHeader titleKey="tasks.title" />
      <DashboardTiles
        empty={
          <QelEmptyStateMessage
            icon="quon-g-app-glyph-tasks"
            title="tasks.none"
            description="tasks.noneText"
          />
        }
      />
    </div>
  );
}
