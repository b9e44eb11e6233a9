using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Event for gallery pictures that only has a home button.</summary>
sealed class GalleryEvent(string text, int badgeCount = 0, int level = 1) : GameEvent(new("picture", "Event"))
{
    public override int LevelRequired => level;
    public override bool IsEnableInHomeUI => true;
    protected override string ButtonText => text;
    protected override int BadgeCount => badgeCount;

    protected override Box BuildIcon() => new Icon("icons/weekly");
    protected override void Show() { }
    internal override void FetchConfig() { }
    internal override void Update(DateTime now) { }
}
