using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One cell of the map to start from.</summary>
public partial class MapPointItem
{
    /// <summary>A driver's mark takes this part of the cell on each side.</summary>
    private const float MarkPart = 0.3f;

    private Vector2 _size;

    /// <summary>The server's number of the cell.</summary>
    public int index { get; private set; }

    public Toggle toggle { get; private set; } = null!;

    internal void SetSize(Vector2 size) => _size = size;

    public void SetCount(int count)
    {
        u_ComTxtInfo.Value = count < 2 ? "" : count.ToString();
        u_ComTxtInfo.SceneObject.SetActive(count >= 2);
    }

    /// <summary>Asks the server for nothing.</summary>
    public void SetSelfSelected(bool selected)
    {
        // A tap cannot take the choice back, but the server can.
        ToggleGroup? group = toggle.Group;
        if (group)
        {
            group.AllowsNone = true;
        }

        toggle.SetSilently(selected);
        if (group)
        {
            group.AllowsNone = false;
        }
    }

    public void SetOtherSelected(bool selected) => u_ComImgOtherPlayer.SceneObject.SetActive(selected);

    /// <summary>Puts a driver's mark into the cell; <see cref="UpdateTeammate"/> then gives it its place.</summary>
    public void SetTeammate(Transform mark) => mark.SetParent(GridLayoutTemp);

    /// <summary>Two marks side by side, three as a triangle, four as a square, in the order of the team.</summary>
    public void UpdateTeammate()
    {
        List<RectTransform> marks = [.. GridLayoutTemp.CopyChildren().Cast<RectTransform>().OrderBy(static mark => mark.Name[^1])];
        Vector2 size = _size * MarkPart;
        switch (marks.Count)
        {
            case 1 or 2:
                Move(marks, GridLayout2, size);
                break;
            case 3:
                PlaceAsTriangle(marks, size);
                break;
            case 4:
                GridLayout grid = GridLayout4.SceneObject.GetComponent<GridLayout>()!;
                grid.Padding = new Edges((int)((_size.X - (2 * size.X)) / 2), (int)((_size.Y - (2 * size.Y)) / 2), 0, 0);
                grid.CellSize = size;
                Move(marks, GridLayout4, size);
                break;
        }
    }

    /// <param name="interactable">False: it belongs to the other side, or lies outside.</param>
    public void SetEnable(bool interactable)
    {
        u_ComImageOtherSide.SceneObject.SetActive(!interactable);
        toggle.IsInteractable = interactable;
    }

    public void SetDisable() => SetEnable(false);

    public void SetEnable()
    {
        ImageDisable.SceneObject.SetActive(false);
        toggle.IsInteractable = true;
    }

    protected override void Initialize()
    {
        index = OwnerRectTransform.SiblingIndex;
        toggle = OwnerGameObject.GetComponent<Toggle>()!;
        toggle.Group = OwnerRectTransform.Parent?.SceneObject.GetComponent<ToggleGroup>();
        toggle.Changed.Add(OnToggleChanged);
    }

    private static void Move(List<RectTransform> marks, RectTransform to, Vector2 size)
    {
        foreach (RectTransform mark in marks)
        {
            mark.SetParent(to);
            mark.SizeDelta = size;
        }
    }

    private void PlaceAsTriangle(List<RectTransform> marks, Vector2 size)
    {
        int height = (int)(size.X * MathF.Sqrt(3) / 2);
        RowLayout row = GridLayout3.SceneObject.GetComponent<RowLayout>()!;
        row.Padding = row.Padding with { Bottom = height };
        Slot.OffsetMax = Slot.OffsetMax with { Y = -height };
        Move(marks[..2], GridLayout3, size);
        RectTransform third = marks[2];
        third.SetParent(Slot, keepWorldPose: false);
        third.Pivot = third.AnchorMin = third.AnchorMax = new Vector2(0.5f);
        third.SizeDelta = size;
        third.AnchoredPosition = Vector2.Zero;
    }

    private void OnToggleChanged(bool isOn)
    {
        if (isOn)
        {
            GameLogicConnection.Inst?.RequestSelectBornPos(index, () => Kernel.Log.Info($"选出生点{index}成功"));
        }
    }
}
