/** The classes of a row that comes or goes; see `interactions-table.css`. */
export function interactionRowAnimation(isDisabled: boolean): { enter: string; leave: string } {
  return isDisabled ? { enter: '', leave: '' } : { enter: 'entering', leave: 'leaving' };
}
