namespace Trillium.Kit;

/// <summary>An item of a <see cref="DropDown"/>, with an optional icon.</summary>
public sealed record DropDownItem(string Text, string Icon = "");
