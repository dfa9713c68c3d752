import { CommonList } from '../../core/common-list';
import { type Field, listField, textField } from '../../framework/fields/field';
import { asPieces, asPrice, asTons } from '../../utility/figures';
import { toPlainText } from '../../utility/read-number';

const lists = CommonList.Instance;
const NONE = { allText: '请选择' };

/** What an item of a bill is made of. A material and a specification belong to a product. */
export const PRODUCT = listField('Product', '品名', () => lists.getProductList(), { ...NONE, isMustFill: true });
export const MATERIAL = listField('Material', '材质', () => lists.getMaterialList(), {
  ...NONE,
  isMustFill: true,
  parent: 'Product',
});
export const SPECIFICATION = listField('Specification', '规格', () => lists.getSpecificationList(), {
  ...NONE,
  isMustFill: true,
  parent: 'Product',
});
export const ORIGIN = listField('Origin', '产地', () => lists.getOriginList(), NONE);
/** Also a "C", the length of coils: so no keyboard of digits alone. */
export const LENGTH = textField('Length', '长度', '请输入长度', { format: toPlainText });

/** A figure that is written out once its field is left. What can't be read stays in sight, and `ItemEntry` refuses it. */
export const figureField = <Name extends string>(
  name: Name,
  label: string,
  format: (text: string) => string,
  options: Partial<Field> = {},
): Field<Name> =>
  textField(name, label, `请输入${label}`, {
    inputMode: format === asPieces ? 'numeric' : 'decimal',
    format,
    isFigure: true,
    ...(options as object),
  });

export const PIECES = figureField('UnitNumber', '件数', asPieces);
export const TONS = figureField('Quantity', '数量', asTons);
export { asPrice };
