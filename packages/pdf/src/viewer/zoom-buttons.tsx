import './zoom-buttons.css';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { observer } from 'mobx-react-lite';
import { usePdfText } from '../texts/texts';
import type { ZoomController } from './zoom-controller';

/** Buttons for zoom, for users who can't use the pinch gesture. */
export const ZoomButtons = observer(function ZoomButtons({
  zooming,
  autoId,
}: {
  zooming: ZoomController;
  autoId?: string;
}) {
  const text = usePdfText();
  const { zoom, canReduce, canEnlarge, reduce, enlarge } = zooming;
  return (
    <div className="pdf-zoom" data-vndlautoid={autoId}>
      <IconButton
        icon="cross-minus"
        label={text('pdf.zoomOut')}
        aria-disabled={!canReduce}
        onClick={reduce}
      />
      <span role="status">{text('pdf.zoom', Math.round(zoom))}</span>
      <IconButton
        icon="cross-plus"
        label={text('pdf.zoomIn')}
        aria-disabled={!canEnlarge}
        onClick={enlarge}
      />
    </div>
  );
});
