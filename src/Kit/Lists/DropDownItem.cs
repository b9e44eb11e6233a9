namespace Trillium.Kit;

/// <summary>One line of a <see cref="DropDown"/>, with a picture if it has one.</summary>
public sealed record Choice(string Text, string Icon = "");
