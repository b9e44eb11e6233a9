namespace Trillium.Cloud;

public enum Comparison { Equal, NotEqual, Greater, GreaterOrEqual, Less, LessOrEqual }
