namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A match without an end.</summary>
public class PlayManager : GamePlay.PlayManager
{
    public new DataManager data => (DataManager)base.data;
}
