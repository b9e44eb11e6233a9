using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A red dot: something new waits here.</summary>
public sealed class Dot() : Image("kit/dot");
