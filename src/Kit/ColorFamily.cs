using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A family of colours, from the shade to the light.</summary>
public sealed record Family(string Name, Color Deep, Color Mid, Color Fresh, Color Light);
