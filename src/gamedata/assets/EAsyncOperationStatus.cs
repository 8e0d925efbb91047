namespace Tovan.AssetModule;

/// <summary>How far an operation of the frame-budget loader has come.</summary>
public enum EAsyncOperationStatus
{
    None = 0,
    Processing = 1,
    Succeed = 2,
    Failed = 3,
}
