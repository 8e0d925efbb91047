namespace Tovan.Vantorra.GamePlay;

/// <summary>Asks whether the player really wants the lesser car.</summary>
public partial class PickupCarPackDialog
{
    public const int None = -1;

    private Action? onAccept;

    /// <summary>Of the place or airdrop that the question is about.</summary>
    public int Index { get; private set; } = None;

    public void SetOnAccept(Action? action) => onAccept = action;

    public void SetIndex(int index) => Index = index;

    public bool CheckIndex(int index) => index == Index;

    protected override void Initialize()
    {
        BtnAccept.Clicked.Add(() => onAccept?.Invoke());
        BtnReject.Clicked.Add(() => OwnerGameObject.SetActive(false));
    }
}
