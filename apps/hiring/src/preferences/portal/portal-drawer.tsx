import './portal.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { observer } from 'mobx-react-lite';
import { portalImageTypes } from '../codes';
import { type ImageType, imageIn } from './picture';
import { PortalEditor } from './portal-editor';
import { addressWith, isColor, isUrlName, longColor } from './portal-form';
import type { Key } from './texts/en';

const maxDescriptionLength = 5000;

/** Edits the company's job portal, which is the public page with its jobs. */
export const PortalDrawer = observer(function PortalDrawer() {
  const text = useText<Key>();
  const editor = useController(() => new PortalEditor());
  const { edit, portal, isUrlChanged } = editor;
  return (
    <EditDrawerFrame edit={edit} title="portal.customize">
      {({ urlName, color }) => {
        const address = isUrlName(urlName) ? addressWith(portal!, urlName) : undefined;
        return (
          <div className="job-portal">
            <QelField
              {...edit.field('companyName')}
              label="portal.companyName"
              required
              error="portal.companyNameMissing"
            >
              {(control) => (
                <input
                  {...control}
                  maxLength={200}
                  onBlur={() => editor.trackField('companyName')}
                />
              )}
            </QelField>
            <QelField {...edit.field('description')} label="portal.description">
              {(control) => (
                <>
                  <textarea
                    {...control}
                    rows={5}
                    maxLength={maxDescriptionLength}
                    onBlur={() => editor.trackField('description')}
                  />
                  <ZrtCharcount slot="bottom" max={maxDescriptionLength} />
                </>
              )}
            </QelField>
            <QelField
              {...edit.field('urlName')}
              label="portal.urlName"
              required
              error="portal.urlNameWrong"
              isWrong={!isUrlName(urlName)}
            >
              {(control) => (
                <input
                  {...control}
                  autoCapitalize="none"
                  spellCheck={false}
                  onBlur={() => editor.trackField('urlName')}
                />
              )}
            </QelField>
            {address && <p>{text('portal.address', address)}</p>}
            {isUrlChanged && <QelAlert status="WARNING" text="portal.moved" />}
            <div className="job-portal-color">
              <QelField
                {...edit.field('color')}
                label="portal.color"
                error="portal.colorWrong"
                isWrong={color.trim() !== '' && !isColor(color)}
              >
                {(control) => (
                  <input
                    {...control}
                    maxLength={7}
                    spellCheck={false}
                    onBlur={() => editor.trackField('color')}
                  />
                )}
              </QelField>
              <input
                type="color"
                aria-label={text('portal.colorChoose')}
                value={isColor(color) ? longColor(color).toLowerCase() : '#8a8f98'}
                onChange={({ target }) => edit.change({ color: target.value })}
                onBlur={() => editor.trackField('color')}
              />
            </div>
            <p>{text('portal.colorText')}</p>
            {Object.values(portalImageTypes).map((type) => (
              <Picture key={type} type={type} editor={editor} />
            ))}
          </div>
        );
      }}
    </EditDrawerFrame>
  );
});

const Picture = observer(function Picture({
  type,
  editor,
}: {
  type: ImageType;
  editor: PortalEditor;
}) {
  const text = useText<Key>();
  const address = imageIn(editor.portal!, type);
  const { removing } = editor;
  return (
    <section className="job-portal-picture">
      <h3>{text(`portal.image.${type}`)}</h3>
      {address ? (
        <img src={address} alt={text(`portal.image.${type}`)} />
      ) : (
        <p>{text(`portal.image.${type}.none`)}</p>
      )}
      <div>
        <QelButton
          size="small"
          text={`portal.image.${type}.${address ? 'update' : 'upload'}` satisfies Key}
          onClick={() => editor.upload(type)}
        />
        {address && (
          <QelButton
            kind="tertiary"
            size="small"
            destructive
            text={`portal.image.${type}.remove` satisfies Key}
            loading={removing.isRunningFor(type)}
            onClick={() => void removing.run(type)}
          />
        )}
      </div>
    </section>
  );
});
