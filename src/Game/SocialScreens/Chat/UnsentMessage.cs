using System.Text.Json.Serialization;

namespace Trillium.SocialScreens;

/// <summary>A chat message that the cloud has not accepted yet, as it is stored on this device.</summary>
/// <param name="PreviousDate">See <see cref="ChatLine.PreviousDate"/>.</param>
sealed record UnsentMessage(string Text, DateTimeOffset Date, DateTimeOffset PreviousDate);

[JsonSerializable(typeof(UnsentMessage[]))]
sealed partial class ChatJson : JsonSerializerContext;
