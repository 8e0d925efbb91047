using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Qavi;

/// <summary>The game's text entry.</summary>
public class TovanInputField : InputField
{
    /// <summary>Seconds in which a pasted line, or somebody who goes on typing, is told once.</summary>
    private const float Pause = 4;

    private double _toldAt = double.NegativeInfinity;

    protected override void OnUnknownSign()
    {
        if (Clock.RealTime - _toldAt > Pause)
        {
            _toldAt = Clock.RealTime;
            Kernel.Event.Invoke(UIEventName.CommonTip, Kernel.Inst.GetModule<ITranslateManager>()?.GetTranslation("TovanInputField.Unknown") ?? "");
        }
    }
}
