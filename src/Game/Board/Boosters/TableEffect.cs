using System.Numerics;

namespace Trillium.Board;

/// <summary>The effect of a booster in the 3D game, where pieces lie on a table.</summary>
/// <param name="CanUse">Whether it would have an effect now.</param>
/// <param name="Target">Point on the canvas to which its icon flies. If null, it attracts pieces from its button.</param>
public sealed record TableEffect(Func<bool> CanUse, Action Act, Func<Vector2>? Target = null)
{
    /// <summary>Whether to omit the sound of the booster, because its effect has one.</summary>
    public bool IsSilent { get; init; }
}
