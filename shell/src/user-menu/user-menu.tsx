import './user-menu.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { reactWrapper } from '@vandrel/zarnet/react-wrapper';
import { observer } from 'mobx-react-lite';
import { type ComponentType, type MouseEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { GlobalFrameController } from '../frame/global-frame-controller';
import { ownDrawerTexts } from '../own-drawers/texts/texts';
import { showFetchFailure } from '../session/new-release';
import type { Key } from '../texts/en';
import { UserInfoIconController } from './user-info-icon-controller';

export interface UserMenuItemsProps {
  menu: UserInfoIconController;
  frame: GlobalFrameController;
}

/** The element is only a tag until the first click. Its code is loaded then. */
const ZrtPopup = reactWrapper('zrt-popup');
async function loadItems() {
  const [{ UserMenuItems }] = await Promise.all([
    import('./user-menu-items'),
    inject(LocaleService).ready([ownDrawerTexts]),
  ]);
  return UserMenuItems;
}

export const UserMenu = observer(function UserMenu({ frame }: { frame: GlobalFrameController }) {
  const text = useText<Key>();
  const menu = useController(() => new UserInfoIconController());
  const popup = useRef<HTMLElementTagNameMap['zrt-popup']>(null);
  const [items, setItems] = useState<{ View: ComponentType<UserMenuItemsProps> }>();
  const isLoading = useRef(false);
  const { names } = menu;
  if (!names) return null;

  const prepare = () => void loadItems().catch(() => undefined);
  const press = async (event: MouseEvent<HTMLElement>) => {
    if (items) return;
    // Prevents the popup from opening until its content is loaded.
    event.preventDefault();
    if (isLoading.current) return;
    isLoading.current = true;
    const trigger = event.currentTarget;
    try {
      const View = await loadItems();
      flushSync(() => setItems({ View }));
      await popup.current?.updateComplete;
      trigger.click();
    } catch (error) {
      // Only logs the error. The next click tries again.
      Tracker.errors.log(error);
      void showFetchFailure(error);
    } finally {
      isLoading.current = false;
    }
  };
  return (
    <ZrtPopup ref={popup} activation="menu" alignment="end">
      <ZrtButton
        slot="trigger"
        className="user-menu-trigger"
        data-variant="compact-nobg"
        aria-haspopup="menu"
        onPointerEnter={prepare}
        onFocus={prepare}
        onClick={press}
      >
        <QelAvatar
          imageId={menu.image}
          initials={names.initials}
          avatarKey={menu.user?.guid}
          size="small"
        />
        <span className="sr-only">{text('qel.landing.userMenu', names.name)}</span>
      </ZrtButton>
      {items && <items.View menu={menu} frame={frame} />}
    </ZrtPopup>
  );
});
