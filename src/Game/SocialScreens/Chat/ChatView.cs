using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>The team's chat with its input field.</summary>
sealed class ChatView : Box
{
    const float InputAreaHeight = 164;
    /// <summary>In seconds. The lines are updated regularly, because they show how long ago they were written.</summary>
    const float RefreshInterval = 60;

    readonly ListView<ChatLine> list;
    readonly InputField input;
    readonly RoundButton sendButton;
    readonly RoundButton requestButton;
    readonly PlaceholderPanel emptyPanel;
    bool isOpen;

    public ChatView() : base("chat")
    {
        Template<ListRow<ChatLine>> others = new("others", () => new MessageRow()), own = new("own", () => new OwnMessageRow(TeamChat.I.SendAgain)),
            notice = new("notice", () => new NoticeRow()), request = new("ask", () => new GiftRequestRow()), gift = new("gift", () => new GiftRow());
        Anchor = Anchor.Fill;
        Children =
        [
            new Skin(SeasonArt.FindPicture("chat/ground")) { Size = new(0, -InputAreaHeight), Y = -InputAreaHeight / 2 },
            list = new(line => line.Kind switch
            {
                ChatKind.OwnMessage => own, ChatKind.Notice => notice, ChatKind.GiftRequest => request, ChatKind.Gift => gift, _ => others,
            })
            {
                Anchor = Anchor.Fill, Size = new(-40, -InputAreaHeight - 8), Y = -InputAreaHeight / 2, StartsAtEnd = true, Gap = 16, SpaceBefore = 24,
                SpaceAfter = 20,
                Children = [new ScrollBar()],
            },
            emptyPanel = new() { Anchor = Anchor.Top, Y = 312, Zoom = 0.55f },
            requestButton = new("kit/gift", Look.Sky) { Anchor = Anchor.BottomLeft, Position = new(70, -100), Size = new(100, 109) },
            input = new("Say something nice")
            {
                Anchor = Anchor.FillBottom, Position = new(0, -104), Size = new(-268, 92), MaxLength = TeamRules.MaxMessageLength,
            },
            sendButton = new("icons/send", Look.Leaf)
            {
                Anchor = Anchor.BottomRight, Position = new(-62, -100), Size = new(100, 109), Interactable = false, OnClick = Send,
            },
        ];
        requestButton.Clicked += () => Run(OpenRequestPopUp());
        input.Changed += UpdateSendButton;
        input.Confirmed += Send;
        emptyPanel.Show(PlaceholderReason.Empty, "Say hello to your team!");
    }

    /// <summary>Tells the chat whether it is visible. Does not show or hide it.</summary>
    public bool IsOpen
    {
        set
        {
            var hasChanged = isOpen != value;
            isOpen = value;
            Refresh();
            if (hasChanged) TeamChat.ShareReadDate();
            if (value) input.BeginEdit();
            else input.EndEdit();
        }
    }

    protected override void OnCreate()
    {
        TeamChat.I.Changed += Refresh;
        Scope.Every(RefreshInterval, Refresh);
    }

    protected override void OnDestroy() => TeamChat.I.Changed -= Refresh;

    void Refresh()
    {
        if (!isOpen) return;
        TeamChat.I.MarkAllSeen();
        list.Items = TeamChat.I.Lines;
        // The panel is also shown above a single notice or request. A message can be so long that the panel would cover it.
        emptyPanel.Active = list.Items is [] or [{ Kind: not (ChatKind.Message or ChatKind.OwnMessage) }];
    }

    /// <summary>Opens the popup for gift requests.</summary>
    IEnumerator<Wait> OpenRequestPopUp()
    {
        yield return SocialPopUpManager.ShowPopUp(new GiftRequestPopUp()).Closed;
        if (isOpen) input.BeginEdit();
    }

    public void TypeAndSend(string text)
    {
        input.Text = text;
        Send();
    }

    bool HasText => input.Text.Trim().Length > 0;

    void UpdateSendButton() => sendButton.Interactable = HasText;

    void Send()
    {
        if (!HasText) return;
        var text = input.Text;
        input.Text = "";
        UpdateSendButton();
        TeamChat.I.Send(text);
        list.ScrollPosition = 0;
        input.BeginEdit();
    }
}
