namespace Tovan.Vantorra.GamePlay;

/// <summary>Where an airdrop is on its way.</summary>
public enum AirdropPhase
{
    Flying = 0,
    Landing = 1,
    Landed = 2,
}
