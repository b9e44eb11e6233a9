using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows all available badges, and marks the chosen one.</summary>
sealed class BadgeGrid : Grid
{
    readonly Dictionary<string, Skin> marks = [];

    public BadgeGrid(string chosenId) : base("badges")
    {
        (Columns, CellSize, Gap) = (6, new(132, 130), new(13.6f, 8));
        Children =
        [
            .. TeamBadge.Ids.Select(id => new Control(id)
            {
                Size = CellSize, OnClick = () => Choose(id),
                Children = [marks[id] = new("kit/cell-chosen"),
                    new Box { Anchor = Anchor.Center, Y = -4, Size = new(108, 108), Children = [new TeamBadge(id)] }, new PressEffect()],
            }),
        ];
        ChosenId = marks.ContainsKey(chosenId) ? chosenId : TeamBadge.Ids[0];
        UpdateMarks();
    }

    public string ChosenId { get; private set; }

    public event Action? Changed;

    void Choose(string id)
    {
        ChosenId = id;
        UpdateMarks();
        Changed?.Invoke();
    }

    void UpdateMarks()
    {
        foreach (var (id, mark) in marks) mark.Active = id == ChosenId;
    }
}
