namespace Tovan.StateSync;

/// <summary>Reads the replication format: tags, values, and what an older client does not know.</summary>
public interface IDiffReader
{
    void ReadRepIndexAndKind(out int repIndex, out int kind);

    long ReadLong();

    ulong ReadULong();

    float ReadFloat();

    double ReadDouble();

    byte[] ReadBytes();

    bool ReadBool();

    bool EOF();

    void Skip(int size);

    IDiffReader SubDiffReader(int subLength);

    void SkipData(int kind);
}
