import './rows.css';
import { type KitProps, outerProps } from './kit-props';

/** Few records in a card, with lines between them: an `li` each, first what it is about. For many there is `QelList`. */
export const QelRows = ({ children, ...outer }: KitProps) => <ul {...outerProps('qel-rows', outer)}>{children}</ul>;
