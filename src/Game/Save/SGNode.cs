using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

/// <summary>The numbers are stored.</summary>
public enum NodeType
{
    Undefined = 0,
    Object = 1,
    String = 10,
    Int = 20,
    Float = 21,
    Long = 22,
    Decimal = 23,
    Bool = 50,
}

/// <summary>
/// One node of a save tree: an object with children, or a single value. A node's kind, id and value stand in the record of its
/// holder; its children stand in a record of its own, which it gets with its first child and keeps, also while it holds a value.
/// </summary>
public sealed partial class SGNode : NodeHolder
{
    // Of a value below which somebody has looked for children, until one is written: a slip in a key must not cost what is stored.
    private NodeType coveredKind;

    internal SGNode(string key, Database database, SGNode? parent, NodeType nodeType = NodeType.Undefined, long nodeId = SGConstant.defaultNodeId)
    {
        Key = key;
        Database = database;
        Parent = parent;
        NodeType = nodeType;
        NodeId = nodeId;
        // Somebody may still hold and fill a deleted branch: no file must come of that.
        IsDeleted = parent is { IsDeleted: true };
    }

    public string Key { get; }
    public Database Database { get; }

    /// <summary>None for a node at the top level.</summary>
    public SGNode? Parent { get; }

    public SGNode Root => Parent is null ? this : Parent.Root;
    public bool IsRoot => Parent is null;
    public NodeType NodeType { get; private set; }
    public bool IsPrimitive => NodeType != NodeType.Object;

    /// <summary>Names the node's own record; 0 while it has none.</summary>
    public long NodeId { get; private set; }

    public bool HasNodeId => NodeId > 0;
    public bool IsDeleted { get; private set; }

    /// <summary>The kind under which the node stands in the record of its holder.</summary>
    internal NodeType StoredKind => coveredKind == NodeType.Undefined ? NodeType : coveredKind;

    internal override Database Tree => Database;
    private bool IsCovering => !HasNodeId && (coveredKind != NodeType.Undefined || Parent is { IsCovering: true });
    private NodeHolder Holder => Parent is null ? Database : Parent;

    /// <summary>Takes the node and all below it out of the tree.</summary>
    public void Delete() => Holder.DeleteChild(Key);

    public override string ToString() => Parent is null ? Key : $"{Parent}/{Key}";

    /// <summary>Marks everything below for removal. Unread records are read first, or their files would stay for ever.</summary>
    internal void DeleteInternal()
    {
        if (IsDeleted) return;
        if (HasNodeId || IsInitialized)
            foreach (var child in Children.Values) child.DeleteInternal();
        IsDeleted = true;
        Database.AddUndoStep(() => IsDeleted = false);
        if (HasNodeId) ReplaceChildren(new(StringComparer.Ordinal));
    }

    private protected override void HoldChildren()
    {
        var holdsValue = NodeType is not (NodeType.Undefined or NodeType.Object);
        if (holdsValue) Log.Warning($"\"{this}\" holds a value ({NodeType}), but is used like an object: it gives way to what is written below");
        if (holdsValue && !HasNodeId)
        {
            AddUndoStepOfValue();
            coveredKind = NodeType;
            NodeType = NodeType.Object;
        }
        if (!IsCovering) BecomeObject();
    }

    /// <summary>Takes its place as an object in the record of its holder.</summary>
    private void BecomeObject()
    {
        if (NodeType == NodeType.Object && HasNodeId) return;
        AddUndoStepOfValue();
        coveredKind = NodeType.Undefined;
        if (!HasNodeId)
        {
            // Before the id, since there is nothing to read under a new one.
            InitializeIfNot();
            NodeId = Database.IncreaseNodeIdSeq();
            MarkRecordChanged();
        }
        NodeType = NodeType.Object;
        MarkHolderChanged();
    }

    private protected override JsonElement? LoadRecord() => HasNodeId ? Database.StorageService.LoadNodeDataJson(this) : null;

    private protected override void MarkRecordChanged()
    {
        if (HasNodeId) Database.StorageService.SetNodeChanged(this);
    }

    /// <summary>A lost record is written anew, so that it is missed only once.</summary>
    private protected override void BeginEmpty() => MarkRecordChanged();

    private protected override void MarkFilled()
    {
        MarkRecordChanged();
        MarkHolderChanged();
    }

    private void MarkHolderChanged()
    {
        if (IsDeleted)
        {
            Log.Warning($"\"{this}\" was deleted from the save: what is written to it is lost. Look it up again before writing");
            return;
        }
        if (Parent is null)
        {
            Database.StorageService.SetDatabaseChanged(Database);
            return;
        }
        if (!Parent.HasNodeId) Parent.BecomeObject();
        Parent.MarkRecordChanged();
    }
}
