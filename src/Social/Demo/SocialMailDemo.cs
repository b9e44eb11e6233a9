using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Social;

/// <summary>Page of the test screen for the player's mailbox. Its button "RECEIVE" deletes a mail without granting the gifts.</summary>
sealed class SocialMailDemo : DemoPage
{
    const int MaxMails = 10;

    readonly InputField recipientField = new("Id of a player"), messageField = new("Message");

    protected override IReadOnlyList<Box> Fields => [recipientField, messageField];

    protected override IReadOnlyList<(string, Action)> Commands =>
    [
        ("SEND", () => MailManager.I.Send(new(recipientField.Text, messageField.Text), TimeSpan.FromDays(7),
            answer => Toast.Show(answer.Succeeded ? "Sent" : answer.Error))),
    ];

    protected override void OnEnable()
    {
        recipientField.Text = LoginManager.CurrentUser?.Id ?? "";
        MailListener.I.OnReloaded += OnReloadedMails;
        MailManager.I.Listen(MaxMails);
    }

    protected override void OnDisable() => MailListener.I.OnReloaded -= OnReloadedMails;

    void OnReloadedMails(IReadOnlyList<MailMessage> mails) => Lines = mails.Select(mail =>
    {
        var gifts = string.Join(", ", mail.GiftMails.Select(gift => $"{gift.GiftCount} {gift.GiftName}"));
        return new DemoLine($"{(mail.Name.Length > 0 ? mail.Name : mail.Sender)}: {mail.Message} {gifts}", ("RECEIVE", () => DeleteMail(mail)));
    });

    static void DeleteMail(MailMessage mail) => MailManager.I.Delete(mail.Id,
        answer => Toast.Show(answer.Succeeded ? "Mail has been deleted." : "Delete mail failed."));
}
