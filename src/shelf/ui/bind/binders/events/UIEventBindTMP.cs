namespace QaviBind;

/// <summary>The same: there is one kind of drop-down.</summary>
public sealed class UIEventBindDropdownTMP : UIEventBindDropdown;

/// <summary>The same: there is one kind of text entry.</summary>
public sealed class UIEventBindInputFieldTMP : UIEventBindInputField;

/// <summary>The same: there is one kind of text entry.</summary>
public sealed class UIEventBindInputFieldEndTMP : UIEventBindInputFieldEnd;
