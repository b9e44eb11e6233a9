namespace Trillium.Engine;

public enum TextAlign { Left, Center, Right }
