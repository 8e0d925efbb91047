/*
 * Gathers multiplier records from the system's events and sends them in batches. A cycle's start
 * takes a new id and uploads at once, OnUpdate uploads again after 5 s of scoring without an
 * upload, and the end uploads what is left before it reports the cycle finished. Add and Upload do
 * nothing outside free roam, while the finish request goes out in either case.
 */
using cfg;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Vantorra.Logic.GoodGood;

/// <summary>Tells the server what the player scores in free roam, which pays for that; of battles only that a cycle is over.</summary>
internal sealed class NetworkUploader : IDisposable
{
    private const float UploadIntervalMs = 5000;

    private readonly GoodGoodSystem _system;
    private readonly ReportEvaluationRecordReq _recordReq = new();
    private readonly FinishEvaluationCycleReq _finishReq = new();
    private readonly EvaluationRecord _baseScoreRecord = new() { RecordType = (int)EvaluationRecordType.EvaluationRecordTypeBaseScore };
    private readonly ObjectPool<EvaluationRecord> _recordPool = new(static () => new EvaluationRecord(), null, null, null, collectionCheck: false, 32, 10_000);
    private uint _currentCycleId;
    private float _uploaderTimer;

    public NetworkUploader(GoodGoodSystem system)
    {
        _system = system;
        system.OnNewMul += OnNewMul;
        system.OnCycleBegin += OnCycleBegin;
        system.OnCycleEnd += OnCycleEnd;
    }

    public void Dispose()
    {
        // With another car the run goes on, and the next uploader knows nothing of it yet.
        if (_system.scoring)
        {
            Upload();
        }

        _system.OnNewMul -= OnNewMul;
        _system.OnCycleBegin -= OnCycleBegin;
        _system.OnCycleEnd -= OnCycleEnd;
    }

    public void OnUpdate(float dt)
    {
        if (_system.scoring && (_uploaderTimer += dt * 1000) >= UploadIntervalMs)
        {
            Upload();
        }
    }

    private void OnNewMul(GoodGoodMulKey key)
    {
        if (_system.GetConfig(key) is { } row)
        {
            Add(row.Mul, (int)key);
        }
    }

    private void OnCycleBegin()
    {
        // Raised before use, so the first cycle is 1; the request keeps the id until OnCycleEnd
        // sends it.
        _finishReq.CycleId = (int)++_currentCycleId;
        // The records of a cycle open with a multiplier of 1 and action 0.
        Add(1, 0);
        Upload();
    }

    private void OnCycleEnd()
    {
        Upload();
        GameLogicConnection.Inst?.RequestFinishEvaluationCycleReq(_finishReq, null);
    }

    private void Add(float score, int action)
    {
        if (!_system.isFreeRoam)
        {
            return;
        }

        // A pooled record may still hold its last values, so all three fields are set anew.
        EvaluationRecord record = _recordPool.Get();
        (record.RecordType, record.Score, record.ActionType) = ((int)EvaluationRecordType.EvaluationRecordTypeMultiScore, score, action);
        _recordReq.RecordList.Add(record);
    }

    private void Upload()
    {
        if (!_system.isFreeRoam)
        {
            return;
        }

        _baseScoreRecord.Score = _system.currentBaseScore;
        _recordReq.RecordList.Add(_baseScoreRecord);
        GameLogicConnection.Inst?.RequestReportEvaluationRecordReq(_recordReq, null);
        // The last entry is the shared base record, which must stay out of the pool: with 3
        // multipliers the list holds 4 entries, and 0 to 2 go back.
        for (int i = 0; i < _recordReq.RecordList.Count - 1; i++)
        {
            _recordPool.Release(_recordReq.RecordList[i]);
        }

        _recordReq.RecordList.Clear();
        _uploaderTimer = 0;
    }
}
