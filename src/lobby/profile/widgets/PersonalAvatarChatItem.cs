using Qavi;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Who wrote a message; during a match that player can be marked on the map.</summary>
public sealed class PersonalAvatarChatItem : PersonAvatarBaseItem
{
    public TovanButton BtnLocate { get; private set; } = null!;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        BtnLocate = new ChatFaceParts(transform).BtnLocate;
        BtnLocate.Clicked.Add(OnClickLocate);
    }

    public void OnClickLocate()
    {
        bool isHere = Kernel.Inst.GetModule<IGamePlay>()?.MarkPlayer(Uid) == true;
        Tip.Show(Texts.Of(isHere ? "PersonAvatarBaseItem.cs_11" : "PersonAvatarBaseItem.cs_12"));
    }
}
