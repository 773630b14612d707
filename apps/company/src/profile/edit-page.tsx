import './profile.css';
import { settingsRights } from '@vandrel/company/codes';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { loadOnce } from '@vandrel/framework/load';
import { loadRights } from '@vandrel/framework/rights';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';
import { EditPageController } from './edit-page-controller';

interface EditPageProps<T> {
  title: Key;
  autoId?: string;
  load(company: ClientSelectionItem): Promise<T>;
  /** The form. `leave` returns to the previous application. */
  children(loaded: T, leave: () => void): ReactNode;
}

export function EditPage<T>({ title, autoId, load: loadForm, children }: EditPageProps<T>) {
  const controller = useController(() => new EditPageController());
  const { load } = useController(() =>
    loadOnce(async (company: ClientSelectionItem) => {
      const { profile } = await loadRights(company.caid, settingsRights);
      return { loaded: profile.isEnabled ? await loadForm(company) : undefined };
    }),
  );
  return (
    <>
      <QelUnifiedHeader
        titleKey={title}
        breadcrumb={
          <QelBackLink otherwise={{ title: 'company.settings.title', open: controller.leave }} />
        }
      />
      <QelLoad
        load={load}
        autoId={autoId}
        maxRetries={3}
        skeleton={<QelSkeleton className="zrt-container" rows={6} />}
        className="company-profile-page"
      >
        {({ loaded }) =>
          loaded === undefined ? (
            <QelEmptyStateMessage
              icon="lock-locked"
              title="company.profile.closed"
              description="company.profile.closedText"
            />
          ) : (
            children(loaded, controller.leave)
          )
        }
      </QelLoad>
    </>
  );
}
