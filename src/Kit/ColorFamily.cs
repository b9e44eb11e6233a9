using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shades of one colour, from dark to light.</summary>
public sealed record ColorFamily(string Name, Color Deep, Color Mid, Color Fresh, Color Light);
