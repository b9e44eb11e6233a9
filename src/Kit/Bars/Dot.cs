using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A red dot that marks something new, or something for the player to do.</summary>
public sealed class Dot() : Image("kit/dot");
