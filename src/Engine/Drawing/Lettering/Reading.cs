namespace Trillium.Engine;

/// <summary>In which direction one reads.</summary>
enum Reading { Either, Rightward, Leftward }
