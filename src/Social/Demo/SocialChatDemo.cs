using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Social;

/// <summary>Page of the test screen for the team's chat, with gift requests and gifts.</summary>
sealed class SocialChatDemo : DemoPage
{
    readonly InputField messageField = new("Message") { MaxLength = 200 };
    IReadOnlyList<MemberInfo> members = [];

    protected override IReadOnlyList<Box> Fields => [messageField];

    protected override IReadOnlyList<(string, Action)> Commands =>
    [
        ("SEND", () => Send(new() { Message = messageField.Text, TypeChat = "normal" }, TimeSpan.FromDays(7))),
        ("ASK", () => Send(new() { Message = "asked for coins", TypeChat = "donate_coin", IsPublic = true }, TimeSpan.FromDays(1))),
        ("FORGET", () => ChatManager.I.ClearHistory(GuildId)),
    ];

    static string GuildId => UserManager.I.CurrentUser?.GetString("guild") ?? "";

    protected override void OnEnable()
    {
        ChatListener.I.OnGetPublicMessages += ShowMessages;
        GuildManager.I.LoadInfo(answer =>
        {
            if (!answer.Succeeded)
            {
                Lines = [new(answer.Error)];
                return;
            }
            members = answer.Value.Members;
            ChatManager.I.Listen(answer.Value.Id);
            ShowMessages(answer.Value.Id, ChatManager.I.GetHistory(answer.Value.Id));
        });
    }

    protected override void OnDisable() => ChatListener.I.OnGetPublicMessages -= ShowMessages;

    void Send(ChatMessage chatMessage, TimeSpan lifetime)
    {
        ChatManager.I.SendPublicMessage(chatMessage with { Channel = GuildId }, lifetime, answer =>
        {
            if (!answer.Succeeded) Toast.Show(answer.Error);
        });
        messageField.Text = "";
    }

    void ShowMessages(string channel, IReadOnlyList<ChatMessage> messages) => Lines = messages.Reverse().Select(chatMessage =>
    {
        var name = members.FirstOrDefault(member => member.Uid == chatMessage.Sender)?.Name is { Length: > 0 } known ? known : chatMessage.Sender;
        var text = $"{chatMessage.Created.Time:HH:mm} {name}: {ProfanityFilter.ReplaceAll(chatMessage.Message)}";
        return chatMessage.IsPublic ? new($"{text} ({chatMessage.Donated})", ("HELP", () => Help(chatMessage))) : new DemoLine(text);
    });

    static void Help(ChatMessage request) => MailManager.I.Send(
        new(request.Sender, "donate coin") { RequestId = request.Id, GiftMails = [new("coin", 20)] }, TimeSpan.FromDays(7),
        answer => Toast.Show(answer.Succeeded ? "Sent" : answer.Error));
}
