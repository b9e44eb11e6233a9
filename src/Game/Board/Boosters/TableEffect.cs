using System.Numerics;

namespace Trillium.Board;

/// <summary>What a booster does where pieces lie on a table.</summary>
/// <param name="CanUse">Whether it would do anything as they lie now.</param>
/// <param name="Target">Where on the canvas its icon flies to. Without one it attracts pieces where it is.</param>
public sealed record TableEffect(Func<bool> CanUse, Action Act, Func<Vector2>? Target = null)
{
    /// <summary>What it acts on is heard, and not the booster.</summary>
    public bool IsSilent { get; init; }
}
