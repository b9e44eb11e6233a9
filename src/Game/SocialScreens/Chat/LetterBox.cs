using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Stands open while something is in it. Then its flag goes down, and the door shuts.</summary>
sealed class LetterBox : Box
{
    const float FlagTime = 0.3f, DoorTime = 0.2f;

    readonly Image flag = Part("flag"), post = Part("post"), door = Part("door"), shut = Part("shut");
    bool isFull = true;

    public LetterBox() : base("letter box")
    {
        Size = new(540, 501);
        // It turns about its foot.
        flag.Pivot = new(447 / 560f, 340 / 520f);
        shut.Active = false;
        Children = [flag, Part("box"), post, door, shut, Part("top")];
    }

    public bool IsFull
    {
        set
        {
            if (isFull == value) return;
            isFull = value;
            flag.TurnTo(value ? 0 : 90, FlagTime);
            (post.Active, door.Active, shut.Active) = (value, value, !value);
            if (!value) shut.Appear(seconds: DoorTime);
        }
    }

    static Image Part(string name) => new($"mail/letter-box#{name}") { Anchor = Anchor.Fill, Size = default };
}
