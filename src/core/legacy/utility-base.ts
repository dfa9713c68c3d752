import { Utility } from '../../utility/utility';

/** The small tools that the older screens have as operations of their own. */
export class UtilityBase {
  readonly Check = Utility.Check;
  readonly ToJson = Utility.ToJson;
  readonly FromJson = Utility.FromJson;
  readonly IsValid = Utility.IsValid;
  readonly IsFunction = Utility.IsFunction;
  readonly IsArray = Utility.IsArray;
  readonly Extend = Utility.Extend;
  readonly UrlEncode = Utility.UrlEncode;
  readonly UrlDecode = Utility.UrlDecode;

  /** Is the value of this built-in type, such as "Array", "Date" or "String"? */
  Is(value: unknown, typeName: string): boolean {
    return value != null && Object.prototype.toString.call(value) === `[object ${typeName}]`;
  }

  Sel(selector: string): Element[] {
    return [...document.querySelectorAll(selector)];
  }
}
