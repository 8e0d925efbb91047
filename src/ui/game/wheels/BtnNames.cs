namespace Tovan.Vantorra.TovanUIExtend.WheelConfig;

/// <summary>The buttons of the wheel page as the statistics know them.</summary>
public static class BtnNames
{
    public const string None = "";
    public const string BtnDefault = "重置按钮";
    public const string BtnBack = "后轮页签";
    public const string BtnFront = "前轮页签";
    public const string BtnAll = "全轮页签";
    public const string BtnRimSize = "轮胎半径";
    public const string BtnWheelWidth = "轮胎宽度";
    public const string BtnTrackWidth = "轮距";
    public const string BtnSuspension = "悬挂行程";
    public const string BtnWheelCamber = "轮胎倾斜角";
}
