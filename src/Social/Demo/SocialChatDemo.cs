using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Social;

/// <summary>The team's chat, with asks and gifts.</summary>
sealed class SocialChatDemo : DemoPage
{
    readonly InputField message = new("Message") { Limit = 200 };
    IReadOnlyList<MemberInfo> members = [];

    protected override IReadOnlyList<Box> Fields => [message];

    protected override IReadOnlyList<(string, Action)> Commands =>
    [
        ("SEND", () => Send(new() { Message = message.Text, TypeChat = "normal" }, TimeSpan.FromDays(7))),
        ("ASK", () => Send(new() { Message = "asked for coins", TypeChat = "donate_coin", IsPublic = true }, TimeSpan.FromDays(1))),
        ("FORGET", () => ChatManager.I.ClearHistory(Guild)),
    ];

    static string Guild => UserManager.I.CurrentUser?.Text("guild") ?? "";

    protected override void OnEnable()
    {
        ChatListener.I.OnGetPublicMessages += OnGetPublicMessages;
        GuildManager.I.LoadInfo(own =>
        {
            if (!own.Succeeded)
            {
                Lines = [new(own.Error)];
                return;
            }
            members = own.Value.Members;
            ChatManager.I.Listen(own.Value.Id);
            OnGetPublicMessages(own.Value.Id, ChatManager.I.HistoryOf(own.Value.Id));
        });
    }

    protected override void OnDisable() => ChatListener.I.OnGetPublicMessages -= OnGetPublicMessages;

    void Send(ChatMessage said, TimeSpan life)
    {
        ChatManager.I.SendPublicMessage(said with { Channel = Guild }, life, answer =>
        {
            if (!answer.Succeeded) Hint.Show(answer.Error);
        });
        message.Text = "";
    }

    void OnGetPublicMessages(string channel, IReadOnlyList<ChatMessage> messages) => Lines = messages.Reverse().Select(said =>
    {
        var name = members.FirstOrDefault(member => member.Uid == said.Sender)?.Name is { Length: > 0 } known ? known : said.Sender;
        var text = $"{said.Created.Date:HH:mm} {name}: {ProfanityFilter.ReplaceAll(said.Message)}";
        return said.IsPublic ? new($"{text} ({said.Donated})", ("HELP", () => Help(said))) : new DemoLine(text);
    });

    static void Help(ChatMessage ask) => MailManager.I.Send(
        new(ask.Sender, "donate coin") { Ask = ask.Id, GiftMails = [new("coin", 20)] }, TimeSpan.FromDays(7),
        answer => Hint.Show(answer.Succeeded ? "Sent" : answer.Error));
}
