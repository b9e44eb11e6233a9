using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Progress that the last levels brought to something on the home screen.</summary>
/// <param name="Picture">What flies in.</param>
/// <param name="Target">Into what.</param>
/// <param name="Landed">Redraws the target.</param>
public sealed record FlyIn(int Amount, string Picture, Visual Target, Action Landed);
