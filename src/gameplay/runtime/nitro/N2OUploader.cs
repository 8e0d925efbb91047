using SceneToolkit;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Keeps the server informed, so that who comes back into a match has his nitro again.</summary>
public sealed class N2OUploader(N2OSystem system) : IOnUpdate
{
    /// <summary>Seconds.</summary>
    private const float ReportInterval = 2;

    private readonly ReportN2OStatusReq _report = new();
    private float _reportTimer;

    public void OnUpdate(float deltaTime)
    {
        if (_reportTimer >= ReportInterval)
        {
            Upload();
        }
        else
        {
            _reportTimer += deltaTime;
        }
    }

    public void Upload()
    {
        _reportTimer = 0;
        _report.N2ONum = Math.Max(system.currentUseCount, 0);
        _report.N2OEnergy = Math.Max((int)system.currentEnergy, 0);
        GameLogicConnection.Inst?.RequestReportN2OStatus(_report);
    }
}
