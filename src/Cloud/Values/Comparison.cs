namespace Trillium.Cloud;

/// <summary>Compares a field with a value. Messages contain these numbers.</summary>
public enum Comparison { Equal = 0, NotEqual = 1, Greater = 2, GreaterOrEqual = 3, Less = 4, LessOrEqual = 5 }
