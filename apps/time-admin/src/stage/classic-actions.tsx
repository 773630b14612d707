import { DeviceProfile } from '@vandrel/framework/device';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { classicPages } from './classic-pages';
import type { ClassicAction } from './tabs';
import type { Key } from './texts/en';

interface ClassicActionsProps {
  pages: readonly ClassicAction[];
  onOpen(page: ClassicAction): void;
}

const area = 'vandrel.app.time.admin.stage.actions';

/** Links to pages of the classic application that have no tab. */
export function ClassicActions({ pages, onOpen }: ClassicActionsProps) {
  const text = useText<Key>();
  // These pages don't work on phones.
  if (pages.length === 0 || DeviceProfile.isPhone) return null;
  return (
    <ZrtPopup activation="menu" alignment="end">
      <ZrtButton
        slot="trigger"
        className="qel-button"
        data-variant="secondary"
        data-vndlautoid={area}
      >
        {text('vandrel.app.time.admin.actions')}
        <QelIcon name="arrow-line-down" />
      </ZrtButton>
      <ZrtMenu>
        {pages.map((page) => (
          <ZrtMenuitem
            key={page}
            data-close
            data-vndlautoid={`${area}.${page}`}
            onClick={() => onOpen(page)}
          >
            {text(classicPages[page].title)}
          </ZrtMenuitem>
        ))}
      </ZrtMenu>
    </ZrtPopup>
  );
}
