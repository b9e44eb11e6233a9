using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Four shades of one colour, from dark to light. Most pictures in this colour have <paramref name="Name"/> in their names.</summary>
public sealed record ColorFamily(string Name, Color Deep, Color Mid, Color Fresh, Color Light);
