using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Something about the table that is shown when the player first meets it.</summary>
/// <param name="name">Under which it is kept and reported that it was shown.</param>
public sealed class VideoTutorial(string name, string title, string text, Func<Stage> video)
{
    public static readonly VideoTutorial Drag = new("Drag", "On the Table",
        "Take three of a kind.\nWhat lies on top comes first.", TutorialStage.Drag);

    public static readonly VideoTutorial HiddenObject = new("HiddenObject", "Wrapped Up",
        "Nobody knows what is inside\nuntil you take it.", TutorialStage.HiddenObject);

    public static readonly VideoTutorial LinkedObject = new("LinkedObject", "Tied Together",
        "Take one and both come along.\nThey need two slots!", TutorialStage.LinkedObject);

    readonly Stored<bool> didShow = new($"DidShow{name}Tutorial", false, Fate.Device);

    public string Title => title;
    public string Text => text;
    public Func<Stage> Video => video;
    public string Event => $"Start{name}Tutorial";

    public bool DidShow { get => didShow.Value; set => didShow.Value = value; }

    /// <summary>The first that a game with these pieces still has to teach; null when the player knows all.</summary>
    public static VideoTutorial? Next(IEnumerable<ExtraObjectType> kinds)
    {
        if (!Drag.DidShow) return Drag;
        return kinds.Select(kind => kind == ExtraObjectType.LinkedObject ? LinkedObject : HiddenObject).FirstOrDefault(lesson => !lesson.DidShow);
    }
}
