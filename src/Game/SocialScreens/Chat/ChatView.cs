using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>What the team says, and the field in which one writes to it.</summary>
sealed class ChatView : Box
{
    const float WriteHeight = 164;
    /// <summary>Lines tell how long ago they were written.</summary>
    const float AgeEvery = 60;

    readonly ListView<ChatLine> list;
    readonly InputField writing;
    readonly RoundButton ask;
    readonly SituationPane quiet;
    bool isOpen;

    public ChatView() : base("chat")
    {
        Template<ListRow<ChatLine>> others = new("others", () => new MessageRow()), own = new("own", () => new OwnMessageRow(TeamChat.I.SendAgain)),
            notice = new("notice", () => new NoticeRow()), asked = new("ask", () => new AskRow()), gift = new("gift", () => new GiftRow());
        Anchor = Anchor.Fill;
        Children =
        [
            new Skin(SeasonArt.Of("chat/ground")) { Size = new(0, -WriteHeight), Y = -WriteHeight / 2 },
            list = new(line => line.Kind switch
            {
                ChatKind.Own => own, ChatKind.Notice => notice, ChatKind.Ask => asked, ChatKind.Gift => gift, _ => others,
            })
            {
                Anchor = Anchor.Fill, Size = new(-40, -WriteHeight - 8), Y = -WriteHeight / 2, StartsAtEnd = true, Gap = 16, Before = 24, After = 20,
                Children = [new ScrollBar()],
            },
            quiet = new() { Anchor = Anchor.Top, Y = 312, Zoom = 0.55f },
            ask = new("kit/gift", Look.Sky) { Anchor = Anchor.BottomLeft, Position = new(70, -100), Size = new(100, 109) },
            writing = new("Say something nice")
            {
                Anchor = Anchor.FillBottom, Position = new(0, -104), Size = new(-268, 92), Limit = TeamRules.LongestMessage,
            },
            new RoundButton("icons/send", Look.Leaf) { Anchor = Anchor.BottomRight, Position = new(-62, -100), Size = new(100, 109), OnClick = Send },
        ];
        ask.Clicked += () => Run(Ask());
        writing.Confirmed += Send;
        quiet.Show(Situation.Empty, "Say hello to your team!");
    }

    /// <summary>Whether it is being read.</summary>
    public bool IsOpen
    {
        set
        {
            isOpen = value;
            if (!value)
            {
                writing.End();
                return;
            }
            Refresh();
            writing.Begin();
        }
    }

    protected override void OnCreate()
    {
        TeamChat.I.Changed += Refresh;
        Scope.Every(AgeEvery, Refresh);
    }

    protected override void OnDestroy() => TeamChat.I.Changed -= Refresh;

    void Refresh()
    {
        if (!isOpen) return;
        TeamChat.I.MarkSeen();
        list.Items = TeamChat.I.Lines;
        // One line leaves room for it.
        quiet.Active = list.Items.Count <= 1;
    }

    /// <summary>Afterwards one can go on writing.</summary>
    IEnumerator<Wait> Ask()
    {
        yield return SocialPopUpManager.ShowPopUp(new AskSheet()).Closed;
        if (isOpen) writing.Begin();
    }

    /// <summary>Writes and sends this.</summary>
    public void Say(string text)
    {
        writing.Text = text;
        Send();
    }

    /// <summary>The field stays ready for the next line.</summary>
    void Send()
    {
        if (writing.Text.Trim().Length == 0) return;
        var text = writing.Text;
        writing.Text = "";
        TeamChat.I.Send(text);
        list.ScrollPosition = 0;
        writing.Begin();
    }
}
