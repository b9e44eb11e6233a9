using System.Data.Common;

namespace Trillium.Cloud;

/// <summary>Hides the differences between the supported database systems. All of them store documents in one table.</summary>
public abstract class Database
{
    /// <summary>Opens a connection. Creates the database if it is missing and the system allows that.</summary>
    public abstract DbConnection Open();

    /// <summary>Whether a cloud has used this database before. Creates nothing.</summary>
    public abstract bool IsInitialized();

    /// <summary>SQL that begins a transaction and excludes all other writers until it ends.</summary>
    public abstract string BeginSql { get; }

    public abstract string JsonColumnType { get; }

    /// <summary>SQL that adds further columns if they are missing; null if this database system needs none.</summary>
    public virtual string? AddColumnsSql => null;

    /// <summary>Returns the SQL expression that converts a parameter with JSON text to a value for the column.</summary>
    public abstract string JsonToColumnSql(string parameter);

    /// <summary>Returns the SQL query for the strings of a parameter with a JSON array.</summary>
    public abstract string ListSql(string parameter);

    /// <summary>Returns the SQL expression for the data of a document without one of its fields.</summary>
    public abstract string OmitFieldSql(string field);

    /// <summary>Returns the SQL expression by which a field is compared and sorted. Validate the path first: it becomes part of the SQL.</summary>
    public abstract string FieldSql(string fieldPath);

    /// <summary>Returns the SQL expression for a value that fields are compared with. The value itself becomes a parameter.</summary>
    public abstract string ValueSql(object? value, Func<object, string> addParameter);

    /// <summary>Whether a comparison for equality distinguishes numbers from strings and booleans.</summary>
    public virtual bool EqualityDistinguishesTypes => false;

    /// <summary>Returns the SQL condition that a field has the type of this value. Without it, a string could count as greater than a
    /// number.</summary>
    public abstract string SameTypeSql(string fieldPath, object? value);

    /// <summary>Whether other processes may have written since the last call of this method.</summary>
    public abstract bool CheckForChanges(DbConnection connection);

    /// <summary>Called when another process may have written, by databases that are notified of writes.</summary>
    public Action? OnChanged { get; set; }

    /// <summary>SQL that updates the statistics by which the database chooses an index; null if it needs none.</summary>
    public virtual string? AnalyzeSql => null;

    /// <summary>SQL that notifies other servers of a write when the transaction is committed; null if they poll.</summary>
    public virtual string? NotifySql => null;

    /// <summary>Keeps the database from filling the disk, as far as the database system allows that.</summary>
    /// <param name="usesReserve">Whether the next transactions may use the last room on the disk, because they delete documents.</param>
    public virtual void LimitSize(DbConnection connection, bool usesReserve) { }

    /// <summary>Whether the transaction has failed only because of another one, so that it can be tried again.</summary>
    public abstract bool IsLockConflict(Exception error);

    /// <summary>Whether the error means that the data cannot be read any more.</summary>
    public virtual bool IsDamaged(Exception error) => false;

    /// <summary>Describes an error, and if possible the solution, to an administrator.</summary>
    public virtual string Describe(Exception error) => error.Message;

    /// <summary>Whether an empty database may take the place of a damaged one. Otherwise an administrator has to restore it.</summary>
    public virtual bool CanReplaceDamaged => false;

    /// <summary>Moves a damaged database away, so that <see cref="Open"/> creates a new one.</summary>
    public virtual void MoveDamagedAway() { }
}
