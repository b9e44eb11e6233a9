namespace Trillium.Engine;

/// <summary>In which direction one reads.</summary>
enum TextDirection { Either, Rightward, Leftward }
