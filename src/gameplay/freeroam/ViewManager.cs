using Tovan.StateSync;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The views of free roam.</summary>
public class ViewManager : GamePlay.ViewManager
{
    protected override IBaseView? CreateViewAndInitByType(int dataType, IBaseObject data) => null;
}
