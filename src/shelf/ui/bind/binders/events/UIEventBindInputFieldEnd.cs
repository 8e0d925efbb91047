using Tovan.Engine.Interface;

namespace QaviBind;

/// <summary>When the player has done with the text.</summary>
public class UIEventBindInputFieldEnd : UIEventBindControl<InputField, string>
{
    private protected override EUIEventParamType Kind => EUIEventParamType.String;

    private protected override Listeners<string> NoticeOf(InputField control) => control.Ended;
}
