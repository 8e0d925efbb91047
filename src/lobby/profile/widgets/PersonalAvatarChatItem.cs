using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Who wrote a message; during a match that player can be marked on the map.</summary>
public sealed class PersonalAvatarChatItem : PersonAvatarBaseItem
{
    public TovanButton? BtnLocate { get; private set; }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        BtnLocate = transform.GetComponentFromChild<TovanButton>("Locate/BtnLocate");
        BtnLocate?.Clicked.Add(OnClickLocate);
    }

    public void OnClickLocate()
    {
        Kernel.Inst.GetModule<IGamePlay>()?.MarkPlayer(Uid);
        Tip.Show(Texts.Of("PersonAvatarBaseItem.cs_11"));
    }
}
