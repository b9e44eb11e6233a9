using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>A lesson about the table, shown when the player first needs it.</summary>
/// <param name="name">Part of its storage key and of its tracking event.</param>
public sealed class VideoTutorial(string name, string title, string text, Func<DemoAnimation> video)
{
    public static readonly VideoTutorial Drag = new("Drag", "On the Table",
        "Take three of a kind.\nStart with the ones on top.", TutorialStage.Drag);

    public static readonly VideoTutorial HiddenObject = new("HiddenObject", "Wrapped Up",
        "Nobody knows what is inside\nuntil you take it.", TutorialStage.HiddenObject);

    public static readonly VideoTutorial LinkedObject = new("LinkedObject", "Tied Together",
        "Take one and both come along.\nThey need two slots!", TutorialStage.LinkedObject);

    readonly Stored<bool> didShow = new($"DidShow{name}Tutorial", false, StorageScope.Account);

    public string Title => title;
    public string Text => text;
    public Func<DemoAnimation> Video => video;
    public string Event => $"Start{name}Tutorial";

    public bool DidShow { get => didShow.Value; set => didShow.Value = value; }

    /// <summary>Returns the first lesson that a game with these obstacles requires; null if the player has seen all of them.</summary>
    public static VideoTutorial? FindNext(IEnumerable<ExtraObjectType> kinds)
    {
        if (!Drag.DidShow) return Drag;
        return kinds.Select(kind => kind == ExtraObjectType.LinkedObject ? LinkedObject : HiddenObject).FirstOrDefault(lesson => !lesson.DidShow);
    }
}
