using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Runtime.ExceptionServices;
using System.Text;
using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

/// <summary>
/// What a database and a node have in common: ordered children by key, which come from a record of their own when they
/// are first needed. Every operation holds the lock of the whole tree, which is the <see cref="Database"/> object. A loop walks over
/// the children that there were at its start: it may add and delete, and keeps nobody waiting.
/// </summary>
public abstract class NodeHolder : IEnumerable<SGNode>
{
    // Made when the record is read: most nodes hold a value and never have children.
    private OrderedDictionary<string, SGNode> children = null!;
    private long childKeySeq = SGConstant.defaultChildKeySeq;

    public bool IsInitialized { get; private set; }

    /// <summary>The last automatic key that was used.</summary>
    public long ChildKeySeq
    {
        get
        {
            lock (Tree)
            {
                InitializeIfNot();
                return childKeySeq;
            }
        }
    }

    public int ChildCount
    {
        get
        {
            lock (Tree) return Children.Count;
        }
    }

    internal abstract Database Tree { get; }

    /// <summary>The children, loaded first.</summary>
    private protected OrderedDictionary<string, SGNode> Children
    {
        get
        {
            InitializeIfNot();
            return children;
        }
    }

    /// <summary>The child with this key, which is created when it is missing, so that any value can be read as its default.</summary>
    public SGNode this[string key]
    {
        get
        {
            // Chains of keys stay readable because none is not part of the type; the log tells of the empty key.
            if (!IsKey(key)) return null!;
            lock (Tree)
            {
                HoldChildren();
                if (Children.TryGetValue(key, out var known)) return known;
                var made = new SGNode(key, Tree, this as SGNode);
                children.Add(key, made);
                if (Tree.IsUndoable) Tree.AddUndoStep(made.Delete);
                MarkRecordChanged();
                return made;
            }
        }
    }

    /// <summary>As with a text; the key is the object's text form.</summary>
    public SGNode this[object key] => this[TextOf(key)!];

    public SGNode AddChild(string key) => this[key];

    /// <summary>A new child under the next free number.</summary>
    public SGNode AddChild()
    {
        lock (Tree)
        {
            InitializeIfNot();
            string key;
            do key = (++childKeySeq).ToString(CultureInfo.InvariantCulture);
            while (children.ContainsKey(key));
            return this[key];
        }
    }

    public bool HasChild(string? key)
    {
        if (string.IsNullOrEmpty(key)) return false;
        lock (Tree) return Children.ContainsKey(key);
    }

    public SGNode GetChildAt(int index)
    {
        lock (Tree) return Children.GetAt(index).Value;
    }

    /// <summary>Looks for a child without creating it.</summary>
    public bool TryGetChild(string? key, [NotNullWhen(true)] out SGNode? child)
    {
        child = null;
        if (!IsKey(key)) return false;
        lock (Tree) return Children.TryGetValue(key, out child);
    }

    public bool TryGetChild(object? key, [NotNullWhen(true)] out SGNode? child) => TryGetChild(TextOf(key), out child);

    /// <summary>Follows a path of keys without creating anything.</summary>
    public bool TryGetChild([NotNullWhen(true)] out SGNode? node, params ReadOnlySpan<object?> keys)
    {
        node = null;
        if (keys.IsEmpty) Log.Error("Child keys cannot empty");
        lock (Tree)
        {
            var at = this;
            foreach (var key in keys)
            {
                if (!at.TryGetChild(TextOf(key), out node)) return false;
                at = node;
            }
        }
        return node is not null;
    }

    public void DeleteChild(string key)
    {
        if (!IsKey(key)) return;
        lock (Tree)
        {
            if (!Children.TryGetValue(key, out var child))
            {
                Log.Info("Has no child with this key to delete: " + key);
                return;
            }
            child.DeleteInternal();
            var index = children.IndexOf(key);
            children.RemoveAt(index);
            MarkRecordChanged();
            Tree.AddUndoStep(() =>
            {
                children.Insert(index, key, child);
                MarkRecordChanged();
            });
        }
    }

    public void DeleteChildAt(int index)
    {
        lock (Tree) DeleteChild(Children.GetAt(index).Key);
    }

    public void DeleteAllChild()
    {
        lock (Tree)
        {
            if (Children.Count == 0) return;
            foreach (var child in children.Values) child.DeleteInternal();
            ReplaceChildren(new(StringComparer.Ordinal));
        }
    }

    /// <summary>Deletes the children that match and answers how many did. Nothing is deleted before all were asked.</summary>
    public int DeleteAllChild(Func<SGNode, bool> match)
    {
        lock (Tree)
        {
            if (Children.Count == 0) return 0;
            var verdicts = children.Values.ToLookup(match);
            foreach (var child in verdicts[true]) child.DeleteInternal();
            ReplaceChildren(new(verdicts[false].Select(child => KeyValuePair.Create(child.Key, child)), StringComparer.Ordinal));
            return verdicts[true].Count();
        }
    }

    public IEnumerator<SGNode> GetEnumerator()
    {
        lock (Tree) return Children.Values.ToList().GetEnumerator();
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Reads the records of all children side by side, which is faster than one at a time when first touched.</summary>
    public void InitializeAllChild()
    {
        List<SGNode> waiting;
        lock (Tree) waiting = Children.Values.Where(c => c is { HasNodeId: true, IsInitialized: false }).ToList();
        InitializeTogether(waiting);
    }

    /// <summary>As <see cref="InitializeAllChild"/> for the children at these positions, both included.</summary>
    public void InitializeChildRange(int fromIndex, int toIndex)
    {
        List<SGNode> waiting;
        lock (Tree)
        {
            ArgumentOutOfRangeException.ThrowIfNegative(fromIndex);
            if (toIndex < fromIndex) throw new ArgumentException("FromIndex cannot larger toIndex");
            ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(toIndex, Children.Count);
            waiting = children.Values.Skip(fromIndex).Take(toIndex - fromIndex + 1)
                .Where(c => c is { HasNodeId: true, IsInitialized: false }).ToList();
        }
        InitializeTogether(waiting);
    }

    /// <summary>Reads everything below, one level after the other, except for some nodes with all that is below them.</summary>
    public void InitializeBelow(Func<SGNode, bool> except)
    {
        for (List<SGNode> level = [.. this]; level.Count > 0;)
        {
            var read = level.FindAll(node => node.HasNodeId && !except(node));
            InitializeTogether(read);
            level = [.. read.SelectMany(node => node)];
        }
    }

    /// <summary>The record as it is stored: compact JSON with its keys in a fixed order.</summary>
    public string ToJson() => Encoding.UTF8.GetString(ToRecord());

    /// <summary>Fills a tree that was never touched; a loaded one is not changed.</summary>
    public void FromJson(string json)
    {
        lock (Tree)
        {
            if (IsInitialized)
            {
                Log.Error("Do thời gian có hạn nên tính năng này hiện tại chỉ ở mức dùng để init");
                return;
            }
            FillFrom(json.Length == 0 ? null : JsonElement.Parse(json));
            MarkFilled();
        }
    }

    /// <summary>Reads the record of the children; whatever needs them does it by itself.</summary>
    public void InitializeIfNot()
    {
        lock (Tree)
            if (!IsInitialized) FillFrom(LoadRecord());
    }

    /// <summary>All nodes below whose own records are in memory, except for some with all that is below them.</summary>
    internal IEnumerable<SGNode> FindRead(Func<SGNode, bool> except)
    {
        if (!IsInitialized) yield break;
        foreach (var child in children.Values)
        {
            if (child is not { HasNodeId: true, IsInitialized: true } || except(child)) continue;
            yield return child;
            foreach (var node in child.FindRead(except)) yield return node;
        }
    }

    internal byte[] ToRecord()
    {
        lock (Tree)
        {
            InitializeIfNot();
            var record = new RecordWriter();
            WriteHead(record);
            record.Member(KeyDefine.childKeySeq, childKeySeq);
            record.Children(children.Values);
            return record.Finish();
        }
    }

    private protected void ReplaceChildren(OrderedDictionary<string, SGNode> replacement)
    {
        var replaced = children;
        children = replacement;
        MarkRecordChanged();
        Tree.AddUndoStep(() =>
        {
            children = replaced;
            MarkRecordChanged();
        });
    }

    private protected abstract JsonElement? LoadRecord();
    private protected abstract void MarkRecordChanged();
    private protected virtual void MarkFilled() => MarkRecordChanged();

    /// <summary>Nothing was stored for it.</summary>
    private protected virtual void BeginEmpty() { }

    private protected virtual void HoldChildren() { }
    private protected virtual void WriteHead(RecordWriter record) { }
    private protected virtual void ReadHead(JsonElement record) { }

    private void FillFrom(JsonElement? stored)
    {
        children = new(StringComparer.Ordinal);
        if (stored is { ValueKind: JsonValueKind.Object } record)
        {
            ReadHead(record);
            childKeySeq = RecordReader.Long(record, KeyDefine.childKeySeq, SGConstant.defaultChildKeySeq);
            foreach (var (key, entry) in RecordReader.Children(record)) children[key] = RecordReader.Node(key, entry, Tree, this as SGNode);
        }
        else BeginEmpty();
        IsInitialized = true;
    }

    private void InitializeTogether(List<SGNode> nodes)
    {
        // The workers need the tree's lock. A caller who holds it loads alone.
        if (Monitor.IsEntered(Tree))
        {
            foreach (var node in nodes) node.InitializeIfNot();
            return;
        }
        try
        {
            Parallel.ForEach(nodes, node =>
            {
                var record = Tree.StorageService.LoadNodeDataJsonNoLock(node.NodeId);
                lock (Tree)
                    if (!node.IsInitialized) node.FillFrom(record);
            });
        }
        catch (AggregateException error)
        {
            ExceptionDispatchInfo.Throw(error.InnerExceptions[0]);
        }
    }

    private static string? TextOf(object? key) => Convert.ToString(key, CultureInfo.InvariantCulture);

    private static bool IsKey([NotNullWhen(true)] string? key)
    {
        if (!string.IsNullOrEmpty(key)) return true;
        Log.Error("Child key cannot empty");
        return false;
    }
}
