using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>The cells in which a match can be begun, and who has chosen which.</summary>
public partial class BornInfoModelData
{
    private static readonly Action<BornInfoModelData> s_announce = static areas => Kernel.Event.Invoke(GameplayEvent.UPDATE_SELECT_BORN, areas);

    public bool HasSelfSelectedBornPos()
    {
        int self = Kernel.Inst.Account?.Uid ?? 0;
        foreach (BornAreaInfoModelData area in AreaList)
        {
            if (area.InAreaUids.Contains(self))
            {
                return true;
            }
        }

        return false;
    }

    protected override void LogicInit() => AddUpdateEvent(s_announce);
}
