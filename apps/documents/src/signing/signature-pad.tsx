import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import type { Key } from '../texts/en';
import type { Pad } from './pad';
import { followPen } from './pen';

interface SignaturePadProps {
  pad: Pad;
  /** True while the signature is being saved. */
  isReadOnly: boolean;
  autoId: string;
}

/** The field for a signature. The user can draw it or type their name. */
export const SignaturePad = observer(function SignaturePad({
  pad,
  isReadOnly,
  autoId,
}: SignaturePadProps) {
  const text = useText<Key>();
  const input = useRef<HTMLInputElement>(null);
  const { isTyping, name, typeface, size, hasSignature } = pad;
  useLayoutEffect(() => followPen(pad.canvas!, pad.draw), [pad]);
  useLayoutEffect(() => {
    if (!isTyping) return undefined;
    const place = input.current!;
    place.focus();
    const sizes = new ResizeObserver(() => pad.measure(place.clientWidth));
    sizes.observe(place);
    pad.measure(place.clientWidth);
    return () => sizes.disconnect();
  }, [pad, isTyping]);
  return (
    <div className="documents-pad" inert={isReadOnly} data-closed={isReadOnly || undefined}>
      <div className="documents-pad-tools">
        <QelButton
          size="small"
          text={isTyping ? 'documents.signing.draw' : 'documents.signing.type'}
          autoId={`${autoId}.canvas.button.typeDraw`}
          onClick={pad.turn}
        />
        {hasSignature && (
          <QelButton
            kind="tertiary"
            size="small"
            text="documents.signing.clear"
            autoId={`${autoId}.canvas.button.clear`}
            onClick={() => {
              pad.clear();
              input.current?.focus();
            }}
          />
        )}
      </div>
      <div className="documents-pad-place">
        <canvas
          ref={(canvas) => {
            pad.canvas = canvas;
          }}
          hidden={isTyping}
          role="img"
          aria-label={text('documents.signing.place')}
          data-vndlautoid={`${autoId}.canvas`}
        />
        {isTyping ? (
          <input
            ref={input}
            type="text"
            value={name}
            maxLength={40}
            spellCheck={false}
            autoComplete="off"
            autoCorrect="off"
            aria-label={text('documents.signing.name')}
            placeholder={text('documents.signing.typeHere')}
            style={name ? { font: typeface?.(size) } : undefined}
            data-vndlautoid={`${autoId}.canvas.font.input`}
            onChange={({ target }) => pad.type(target.value)}
            onPaste={(event) => event.preventDefault()}
          />
        ) : (
          !hasSignature && (
            <p aria-hidden="true" data-vndlautoid={`${autoId}.canvas.placeholder.text`}>
              {text('documents.signing.drawHere')}
            </p>
          )
        )}
      </div>
    </div>
  );
});
