using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A place where players meet, as a tab of the home screen.</summary>
/// <param name="fromLevel">The level, as the player sees it, that opens it.</param>
public sealed class SocialPage(SocialLayer layer, int fromLevel) : HomePage(layer.Name)
{
    public override int? NewsFromLevel => fromLevel;

    /// <summary>Whether something waits there, beside that it is new.</summary>
    public Func<bool>? News { get; init; }

    public override string Music => "Picnic";

    public override bool HasNews => News?.Invoke() == true;

    public override void WillPresent() => layer.Open();
    public override void DidDismiss() => layer.Close();

    protected override void OnCreate() => Add(layer);
}
