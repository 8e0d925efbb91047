namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The only state of free roam: one drives.</summary>
public class StateLoading : BaseState;
