using Tovan.Engine.Content;

namespace Tovan.Engine.Behaviour;

/// <summary>A setting of a task: a constant, or in the file "$Name" for a variable of the blackboard.</summary>
public sealed class Parameter<T>(T constant) : IParameter
{
    private T _constant = constant;
    private Blackboard? _board;
    private string _name = "";

    public Parameter()
        : this(default!)
    {
    }

    public T Value
    {
        get => _board is null ? _constant : _board.Get<T>(_name);
        set
        {
            if (_board is null)
            {
                _constant = value;
            }
            else
            {
                _board.Set(_name, value);
            }
        }
    }

    public static implicit operator Parameter<T>(T constant) => new(constant);

    void IParameter.Read(string text, Blackboard board)
    {
        if (text.StartsWith('$'))
        {
            _board = board;
            _name = text[1..];
        }
        else
        {
            _constant = ContentValues.Parse<T>(text);
        }
    }
}

/// <summary>Lets the reader of tree files fill a parameter of any type.</summary>
internal interface IParameter
{
    void Read(string text, Blackboard board);
}
