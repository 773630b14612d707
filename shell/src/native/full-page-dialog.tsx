import './full-page-dialog.css';
import {
  type DialogHandle,
  type DialogProps,
  IVandrelDialogService,
} from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { ReactNode } from 'react';
import { phoneText } from './texts';

interface FullPageDialogOptions {
  title: string;
  /** True if the dialog doesn't depend on the page below, and stays open when the page changes. */
  isForPage?: boolean;
  name: string;
  children: ReactNode;
}

export const openFullPageDialog = ({
  name,
  isForPage,
  ...data
}: FullPageDialogOptions): DialogHandle<string> =>
  inject(IVandrelDialogService).open({
    view: FullPageDialog,
    data,
    name,
    isForPage,
    appendClassName: 'phone-cover',
    plain: true,
    closeByEscape: true,
  });

/** The close button is at the bottom, because notifications can cover the top. */
function FullPageDialog({ data: { title, children }, hide }: DialogProps<FullPageDialogOptions>) {
  return (
    <div className="phone-cover-page">
      <h2 data-vndlautoid="pdf-title">{title}</h2>
      <div className="phone-cover-body" data-vndlautoid="viewer">
        {children}
      </div>
      <ZrtButton onClick={() => hide()}>{phoneText('close')}</ZrtButton>
    </div>
  );
}
