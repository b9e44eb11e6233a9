using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>The picture of a letter box: open while it contains mail, otherwise closed with its flag down.</summary>
sealed class LetterBox : Box
{
    const float FlagTime = 0.3f, DoorTime = 0.2f;

    readonly Image flag = CreatePart("flag"), letters = CreatePart("post"), openDoor = CreatePart("door"), closedDoor = CreatePart("shut");
    bool hasMail = true;

    public LetterBox() : base("letter box")
    {
        Size = new(540, 501);
        // The flag turns around its lower end.
        flag.Pivot = new(447 / 560f, 340 / 520f);
        closedDoor.Active = false;
        Children = [flag, CreatePart("box"), letters, openDoor, closedDoor, CreatePart("top")];
    }

    /// <summary>Whether the letter box contains mail.</summary>
    public bool HasMail
    {
        set
        {
            if (hasMail == value) return;
            hasMail = value;
            flag.TurnTo(value ? 0 : 90, FlagTime);
            (letters.Active, openDoor.Active, closedDoor.Active) = (value, value, !value);
            if (!value) closedDoor.Appear(seconds: DoorTime);
        }
    }

    static Image CreatePart(string name) => new($"mail/letter-box#{name}") { Anchor = Anchor.Fill, Size = default };
}
