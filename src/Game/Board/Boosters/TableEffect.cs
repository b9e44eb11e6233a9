using System.Numerics;

namespace Trillium.Board;

/// <summary>The effect of a booster in the 3D game, where pieces lie on a table.</summary>
/// <param name="CanUse">Whether the booster would have an effect now.</param>
/// <param name="Target">Point on the canvas to which the booster's icon flies; null if it stays at its button.</param>
public sealed record TableEffect(Func<bool> CanUse, Action Apply, Func<Vector2>? Target = null)
{
    /// <summary>Whether the booster's own sound is omitted, because the effect has one.</summary>
    public bool IsSilent { get; init; }
}
