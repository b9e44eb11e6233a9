using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A red dot that marks something new.</summary>
public sealed class Dot() : Image("kit/dot");
