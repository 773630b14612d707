import { openDrawer } from '@vandrel/framework/drawers';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { useText } from '@vandrel/framework/locale';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { observer } from 'mobx-react-lite';
import { layoutsMessageArea } from './layouts';
import type { LayoutListDrawerContext } from './layouts-drawer';

const textPrefix = 'vandrel.app.time.cards.layout';
const autoId = 'vandrel.app.time.timecardsummary.layouts';

export const LayoutMenu = observer(function LayoutMenu({
  layouts,
  rights,
}: LayoutListDrawerContext) {
  const text = useText();
  const { allLayouts, currentId, defaultId, makingDefault } = layouts;
  const nameOf = (name: string | undefined) => name ?? text(`${textPrefix}.standard`);
  const open = () => {
    inject(ErrorHandler).hideErrorComponent(layoutsMessageArea);
    void layouts.ownLayouts.reload();
  };
  const manage = () =>
    openDrawer('vandrel.app.time.admin.drawers.AdminTimeCardDrawers.CreateAndManageLayoutsDrawer', {
      layouts,
      rights,
    });
  const footer = (
    <>
      {currentId !== defaultId && (
        <QelButton
          kind="tertiary"
          text={`${textPrefix}.makeFirst`}
          autoId={`${autoId}.setDefault`}
          loading={makingDefault.isRunning}
          keepOpen
          onClick={() => void makingDefault.run(currentId)}
        />
      )}
      <QelButton
        kind="tertiary"
        text={`${textPrefix}.manage`}
        autoId={`${autoId}.manage`}
        onClick={manage}
      />
    </>
  );
  return (
    <QelFlyout
      autoId={autoId}
      header={`${textPrefix}.title`}
      launcher={
        <QelButton
          kind="tertiary"
          text={text(
            `${textPrefix}.current`,
            nameOf(allLayouts.find(({ id }) => id === currentId)?.name),
          )}
        >
          <QelIcon name="arrow-line-down" />
        </QelButton>
      }
      onOpen={open}
      footer={footer}
    >
      <QelReusableError id={layoutsMessageArea}>
        <QelLoad load={layouts.ownLayouts}>
          {() =>
            layouts.allLayouts.map(({ id, name }) => (
              <QelFlyoutRow
                key={id}
                text={nameOf(name)}
                autoId={`${autoId}.${id}`}
                onClick={() => layouts.choose(id)}
              >
                {id === layouts.defaultId && (
                  <ZrtTag data-variant="teal">{text(`${textPrefix}.first`)}</ZrtTag>
                )}
                {id === layouts.currentId && (
                  <>
                    <span className="sr-only">{text(`${textPrefix}.inForce`)}</span>
                    <QelIcon name="check" />
                  </>
                )}
              </QelFlyoutRow>
            ))
          }
        </QelLoad>
      </QelReusableError>
    </QelFlyout>
  );
});
