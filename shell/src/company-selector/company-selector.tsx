import './company-selector.css';
import { useController } from '@vandrel/framework/controller';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { companyImageIds } from '../data/images';
import type { GlobalFrameController } from '../frame/global-frame-controller';
import { Glyph } from '../frame/glyph';
import type { Key } from '../texts/en';
import { CompanySelectorController } from './company-selector-controller';

/** The current company in the header. It is hidden if the user has only one. */
export const CompanySelector = observer(function CompanySelector({
  frame,
}: {
  frame: GlobalFrameController;
}) {
  const text = useText<Key>();
  const selector = useController(() => new CompanySelectorController(frame));
  const { companies, canChoose, isChanging } = selector;
  const [first, ...others] = companies;
  if (!canChoose && (frame.isExternal || !first)) return null;
  const [start, rest] = selector.nameParts;
  const image = first && companyImageIds.get(first.caid);
  const content = (
    <>
      {image ? (
        <QelAvatar imageId={image} size="small" round={false} />
      ) : (
        <Glyph app={first ? 'company' : 'search'} />
      )}
      <strong>
        {start && <span className="company-start">{start}</span>}
        {first ? rest : text('qel.core.button.clientSearch')}
      </strong>
      {first && others.length === 0 && <small>{first.getDisplayId()}</small>}
      {others.length > 0 && (
        <small className="company-others">{text('qel.landing.company.more', others.length)}</small>
      )}
    </>
  );
  if (!canChoose) return <p className="company-selector">{content}</p>;
  return (
    <button
      type="button"
      className="company-selector"
      aria-haspopup="dialog"
      aria-busy={isChanging}
      onClick={() => void selector.choose()}
    >
      {first && <span className="sr-only">{text('qel.landing.company')}: </span>}
      {content}
      {first && <Glyph name="arrow-line-down" />}
    </button>
  );
});
