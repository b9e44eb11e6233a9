using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The picture of the current feast on its button on the home screen. Updates itself when another feast begins.</summary>
sealed class SpecialWeekIcon : Icon
{
    SpecialWeekType? shownType;

    public SpecialWeekIcon() : base(SpecialWeekType.All[0].Icon) { }

    protected override void OnCreate() => Scope.Every(1, Refresh);

    protected override void OnEnable() => Refresh();

    void Refresh()
    {
        if (SpecialWeekManager.I.MasterData?.Type is not { } type || type == shownType) return;
        shownType = type;
        Picture = Picture.Find(type.Icon);
    }
}
