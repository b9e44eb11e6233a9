using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>A lesson about the 3D table, shown once, when the player first needs it.</summary>
/// <param name="name">Part of the lesson's storage key and of its tracking event.</param>
public sealed class TableLesson(string name, string title, string text, Func<DemoAnimation> createAnimation)
{
    public static readonly TableLesson TakeTriple = new("Drag", "On the Table",
        "Take three of a kind from the top.\nLosing or leaving costs a heart!", TableLessonAnimation.TakeTriple);

    public static readonly TableLesson HiddenObject = new("HiddenObject", "Wrapped Up",
        "Nobody knows what is inside\nuntil you take it", TableLessonAnimation.HiddenObject);

    public static readonly TableLesson LinkedObject = new("LinkedObject", "Tied Together",
        "Take one and both come along.\nThey need two slots!", TableLessonAnimation.LinkedObject);

    readonly Stored<bool> wasShown = new($"DidShow{name}Tutorial", false, StorageScope.Account);

    public string Title => title;
    public string Text => text;
    public Func<DemoAnimation> CreateAnimation => createAnimation;
    public string Event => $"Start{name}Tutorial";

    public bool WasShown { get => wasShown.Value; set => wasShown.Value = value; }

    /// <summary>Returns the first unseen lesson for a game with these obstacles; null for none.</summary>
    public static TableLesson? FindNext(IEnumerable<ExtraObjectType> kinds)
    {
        if (!TakeTriple.WasShown) return TakeTriple;
        return kinds.Select(kind => kind == ExtraObjectType.LinkedObject ? LinkedObject : HiddenObject).FirstOrDefault(lesson => !lesson.WasShown);
    }
}
