namespace QaviBind;

/// <summary>The same: there is one kind of text.</summary>
public sealed class UIDataBindTextTMP : UIDataBindText;
