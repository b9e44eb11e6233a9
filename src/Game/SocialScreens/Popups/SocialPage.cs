using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a <see cref="SocialLayer"/> as a tab of the home screen.</summary>
public sealed class SocialPage : HomePage
{
    readonly SocialLayer layer;

    /// <param name="fromLevel">The level that unlocks the page, counted from 1.</param>
    public SocialPage(SocialLayer layer, int fromLevel) : base(layer.Name)
    {
        this.layer = layer;
        NewsFromLevel = fromLevel;
        Children = [layer];
    }

    public override int? NewsFromLevel { get; }

    /// <summary>Returns the number of new things on the page, shown on its tab.</summary>
    public Func<int>? GetBadgeCount { get; init; }

    public override string Music => "Picnic";

    public override int Waiting => GetBadgeCount?.Invoke() ?? 0;

    public override void Fill() => layer.Prefill();
    public override void WillPresent() => layer.Open();
    public override void DidDismiss() => layer.Close();
}
