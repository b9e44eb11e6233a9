namespace Trillium.Ports;

/// <summary>Whether the player still has to be asked for consent. Obtained means that there is an answer, even a refusal.</summary>
public enum ConsentStatus { Unknown, NotRequired, Required, Obtained }
