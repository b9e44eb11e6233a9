using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Four shades of one colour, from dark to light. <paramref name="Name"/> is used in the names of pictures in this colour.</summary>
public sealed record ColorFamily(string Name, Color Deep, Color Mid, Color Fresh, Color Light);
